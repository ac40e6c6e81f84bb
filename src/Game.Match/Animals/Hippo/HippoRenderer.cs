namespace Game.Match.Animals;

/// <summary>The hippo whistles, and its birds fly where it points.</summary>
public sealed partial class HippoRenderer : CommandRenderer;
