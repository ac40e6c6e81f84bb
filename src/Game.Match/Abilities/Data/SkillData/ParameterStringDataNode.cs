namespace Game.Match.Abilities;

/// <summary>A fixed text.</summary>
public sealed partial class ParameterStringDataNode : ParameterDataNode<string>;
