namespace Game.Match.Animals;

/// <summary>Duration and healing of the capybara's bath.</summary>
public sealed partial class SubmerseSparProperties : DataAsset
{
    /// <summary>Milliseconds of rest before the bath starts.</summary>
    [Field] public int ActivationTime { get; private set; }

    /// <summary>Duration in milliseconds.</summary>
    [Field] public int Duration { get; private set; }

    /// <summary>Milliseconds from the end to the next bath.</summary>
    [Field] public int Cooldown { get; private set; }

    /// <summary>Milliseconds between two healings.</summary>
    [Field] public int HealingTick { get; private set; }

    /// <summary>Colour of the bar that shows the time to the next bath.</summary>
    [Field] public Color BarColor { get; private set; } = new(0.35f, 0.9f, 0.85f);

    [Field] public float Radius { get; private set; }

    /// <summary>Health that each player gets at a time.</summary>
    [Field] public int HealingAmount { get; private set; }
}
