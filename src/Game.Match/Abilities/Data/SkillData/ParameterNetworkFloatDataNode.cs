namespace Game.Match.Abilities;

/// <summary>A number out of the skill's data, as it is now.</summary>
public sealed partial class ParameterNetworkFloatDataNode : ParameterNetworkDataNode<float>;
