namespace Game.Match.Animals;

/// <summary>Shows the hippo: it whistles and points, and its birds fly there.</summary>
public sealed partial class HippoRenderer : CommandRenderer;
