namespace Game.Match.Abilities;

/// <summary>A short whole number out of the skill's data, as it is now.</summary>
public sealed partial class ParameterNetworkShortDataNode : ParameterNetworkDataNode<short>;
