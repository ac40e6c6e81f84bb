namespace Game.Match.Animals;

/// <summary>The turtle drops flat, pulls everything in and is nothing but shell.</summary>
public sealed partial class TurtleRenderer : PosingRenderer
{
    protected override string Pose => ImmunitySpecialObserver.Special;

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);
}
