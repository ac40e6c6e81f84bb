namespace Game.Match.Abilities;

/// <summary>A fixed whole number.</summary>
public sealed partial class ParameterIntDataNode : ParameterDataNode<int>;
