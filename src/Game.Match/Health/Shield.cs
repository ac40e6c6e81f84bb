namespace Game.Match.Health;

/// <summary>Takes damage in place of its object's health.</summary>
public sealed partial class Shield : Behaviour
{
    /// <summary>How much it still takes.</summary>
    [Field] public int Protection { get; set; }

    /// <summary>Lessens every hit that is harder than it and never wears out.</summary>
    [Field] public bool Infinite { get; set; }

    /// <summary>How much it took when it was new.</summary>
    public int Size { get; private set; }

    /// <summary>The share of a hit that reaches the shield at all.</summary>
    [Field] public float DamageMultiplier { get; set; } = 1;

    public bool HasDamageMultiplier => DamageMultiplier is > 0 and < 1;

    public void Setup(int protection, bool infinite)
    {
        Protection = Size = protection;
        Infinite = infinite;
    }

    /// <summary>What it would take of a hit.</summary>
    public int CalculateShieldProtection(int damage)
    {
        if (damage < 1)
            return 0;

        return Infinite ? (Protection < damage ? Protection : 0) : Math.Min(damage, Protection);
    }

    protected override void Awake() => Size = Protection;
}
