namespace Game.Match.Abilities;

/// <summary>A byte out of the skill's data, as it was when the run began.</summary>
public sealed partial class NetworkDataByteNode : NetworkDataNode<byte>;
