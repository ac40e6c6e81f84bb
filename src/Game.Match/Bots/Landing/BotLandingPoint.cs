namespace Game.Match.Bots;

/// <summary>A place where guards stand, or bots come into the match.</summary>
public sealed partial class BotLandingPoint : Component
{
    [Field] public float Radius { get; set; } = 2;

    [Field] public float Probability { get; set; } = 1;

    /// <summary>How many come here.</summary>
    [Field] public int Quantity { get; set; } = 1;
}
