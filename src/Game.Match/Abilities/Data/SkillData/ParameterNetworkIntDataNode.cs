namespace Game.Match.Abilities;

/// <summary>A whole number out of the skill's data, as it is now.</summary>
public sealed partial class ParameterNetworkIntDataNode : ParameterNetworkDataNode<int>;
