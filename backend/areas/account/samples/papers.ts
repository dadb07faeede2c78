/** What the text recognition finds on a business licence or an identity card, whatever the picture shows. */
export const licence = {
  regNum: '91430102MA0SAMPLE2',
  name: '西街副食商行',
  capital: '伍拾万元整',
  person: '陈秀英',
  address: '湖南省长沙市天心区西街66号',
  business: '预包装食品、日用百货批发零售',
  type: '个体工商户',
  period: '长期',
  composingForm: '个人经营',
  recognizeWarnCode: [],
  recognizeWarnMsg: [],
  isDuplication: '0',
  angle: '0',
  regRequestId: 'sample-licence',
  registrationDate: '2018年11月20日',
  setDate: '2018年11月20日',
}

export const idCard = {
  FRONT: {
    name: '陈秀英',
    sex: '女',
    nation: '汉',
    birth: '1982/6/18',
    address: '湖南省长沙市天心区西街66号',
    idNum: '430103198206180029',
    frontRequestId: 'sample-front',
  },
  BACK: {
    authority: '长沙市公安局天心分局',
    validDate: '2016.08.01-2036.08.01',
    backRequestId: 'sample-back',
  },
}
