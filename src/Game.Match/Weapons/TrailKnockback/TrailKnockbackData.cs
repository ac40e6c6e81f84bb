namespace Game.Match.Weapons;

/// <summary>How far an attack pushes aside whom it passes.</summary>
public sealed partial class TrailKnockbackData : DataAsset
{
    /// <summary>To each side.</summary>
    [Field] public float Radius { get; private set; } = 3;

    /// <summary>The share of its way after which it begins to push.</summary>
    [Field] public float StartTravelledPercentage { get; private set; } = 0.2f;

    /// <summary>How far behind the attack people are pushed.</summary>
    [Field] public float DistanceFromCenter { get; private set; } = 2;

    /// <summary>How far from its beginning the first gust is seen.</summary>
    [Field] public float InitialDistance { get; private set; } = 2.5f;

    [Field] public float DistanceBetweenEffect { get; private set; } = 5;

    /// <summary>The share of its way after which no more gusts are seen.</summary>
    [Field] public float EndTravelledPercentage { get; private set; } = 1;
}
