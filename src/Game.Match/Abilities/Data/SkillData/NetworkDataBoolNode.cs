namespace Game.Match.Abilities;

/// <summary>A truth out of the skill's data, as it was when the run began.</summary>
public sealed partial class NetworkDataBoolNode : NetworkDataNode<bool>;
