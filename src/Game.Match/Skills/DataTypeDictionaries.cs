// The values of a skill's data, in one map for each type. The maps keep the order in which keys were first set.
global using DataTypeBoolDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, bool>;
global using DataTypeByteDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, byte>;
global using DataTypeFloatDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, float>;
global using DataTypeFloatListDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, System.Collections.Generic.List<float>>;
global using DataTypeIntDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, int>;
global using DataTypeIntListDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, System.Collections.Generic.List<int>>;
global using DataTypeShortDictionary = System.Collections.Generic.OrderedDictionary<Game.Match.Skills.NetworkDataType, short>;
