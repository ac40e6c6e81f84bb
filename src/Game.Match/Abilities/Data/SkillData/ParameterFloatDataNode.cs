namespace Game.Match.Abilities;

/// <summary>A fixed number.</summary>
public sealed partial class ParameterFloatDataNode : ParameterDataNode<float>;
