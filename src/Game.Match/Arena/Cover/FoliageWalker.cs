namespace Game.Match.Arena;

/// <summary>Marks an object that pushes tall plants aside.</summary>
public sealed partial class FoliageWalker : Component
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    /// <summary>Radius within which a walker moves plants, in world units.</summary>
    public const float Reach = 1.5f;

    /// <summary>True for the player's own animal, which tall plants must not hide from the player.</summary>
    public bool IsOwn { get; set; }

    /// <summary>Radius within which the player sees through tall plants, in world units.</summary>
    public float Sight
    {
        get => IsOwn ? MathF.Max(field, Reach) : field;
        set;
    }

    protected override void OnEnable() => FoliageWalkers.All.Add(this);

    protected override void OnDisable() => FoliageWalkers.All.Remove(this);
}
