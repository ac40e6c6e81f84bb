namespace Game.Match.Abilities;

/// <summary>A number out of the skill's data, as it was when the run began.</summary>
public sealed partial class NetworkDataFloatNode : NetworkDataNode<float>;
