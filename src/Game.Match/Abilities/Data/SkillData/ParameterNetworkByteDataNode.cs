namespace Game.Match.Abilities;

/// <summary>A byte out of the skill's data, as it is now.</summary>
public sealed partial class ParameterNetworkByteDataNode : ParameterNetworkDataNode<byte>;
