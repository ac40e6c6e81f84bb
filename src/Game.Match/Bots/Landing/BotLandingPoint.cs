namespace Game.Match.Bots;

/// <summary>A place where guards stand or bots enter the match.</summary>
public sealed partial class BotLandingPoint : Component
{
    [Field] public float Radius { get; set; } = 2;

    [Field] public float Probability { get; set; } = 1;

    /// <summary>Number of guards or bots at this place.</summary>
    [Field] public int Quantity { get; set; } = 1;
}
