namespace Game.Match.Abilities;

/// <summary>A truth out of the skill's data, as it is now.</summary>
public sealed partial class ParameterNetworkBoolDataNode : ParameterNetworkDataNode<bool>;
