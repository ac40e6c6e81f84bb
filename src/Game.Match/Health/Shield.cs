namespace Game.Match.Health;

/// <summary>Absorbs damage in place of its object's health.</summary>
public sealed partial class Shield : Behaviour
{
    /// <summary>The damage that the shield can still absorb.</summary>
    [Field] public int Protection { get; set; }

    /// <summary>Whether the shield never wears out. It then reduces every hit that is harder than its protection.</summary>
    [Field] public bool Infinite { get; set; }

    /// <summary>The protection of the new shield.</summary>
    public int Size { get; private set; }

    /// <summary>The share of a hit that reaches the shield, from 0 to 1.</summary>
    [Field] public float DamageMultiplier { get; set; } = 1;

    public bool HasDamageMultiplier => DamageMultiplier is > 0 and < 1;

    public void Setup(int protection, bool infinite)
    {
        Protection = Size = protection;
        Infinite = infinite;
    }

    /// <summary>The part of a damage that the shield absorbs.</summary>
    public int CalculateShieldProtection(int damage)
    {
        if (damage < 1)
            return 0;

        return Infinite ? (Protection < damage ? Protection : 0) : Math.Min(damage, Protection);
    }

    protected override void Awake() => Size = Protection;
}
