namespace Game.Match.Animals;

/// <summary>How long a bath takes, and whom it does good.</summary>
public sealed partial class SubmerseSparProperties : DataAsset
{
    /// <summary>Milliseconds of rest before it begins.</summary>
    [Field] public int ActivationTime { get; private set; }

    /// <summary>Milliseconds.</summary>
    [Field] public int Duration { get; private set; }

    /// <summary>Milliseconds from its end to the next one.</summary>
    [Field] public int Cooldown { get; private set; }

    /// <summary>Milliseconds from one healing to the next.</summary>
    [Field] public int HealingTick { get; private set; }

    [Field] public float Radius { get; private set; }

    /// <summary>Health for each at a time.</summary>
    [Field] public int HealingAmount { get; private set; }
}
