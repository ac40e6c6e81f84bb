namespace Game.Match.Weapons;

/// <summary>Settings of attacks that push aside the players whom they pass.</summary>
public sealed partial class TrailKnockbackData : DataAsset
{
    /// <summary>The reach to each side in world units.</summary>
    [Field] public float Radius { get; private set; } = 3;

    /// <summary>The share of the attack's path after which it starts to push.</summary>
    [Field] public float StartTravelledPercentage { get; private set; } = 0.2f;

    /// <summary>Distance in world units behind the attack at which players are pushed.</summary>
    [Field] public float DistanceFromCenter { get; private set; } = 2;

    /// <summary>Distance in world units from the start of the path at which the first gust is shown.</summary>
    [Field] public float InitialDistance { get; private set; } = 2.5f;

    [Field] public float DistanceBetweenEffect { get; private set; } = 5;

    /// <summary>The share of the attack's path after which no more gusts are shown.</summary>
    [Field] public float EndTravelledPercentage { get; private set; } = 1;
}
