namespace Game.Match.Arena;

/// <summary>Pushes tall plants aside where its object goes.</summary>
public sealed partial class FoliageWalker : Component
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    /// <summary>How far around itself a walker moves plants.</summary>
    public const float Reach = 1.5f;

    /// <summary>Tall plants do not hide the player's own character from him.</summary>
    public bool IsOwn { get; set; }

    /// <summary>How far around it the player looks through tall plants.</summary>
    public float Sight
    {
        get => IsOwn ? MathF.Max(field, Reach) : field;
        set;
    }

    protected override void OnEnable() => FoliageWalkers.All.Add(this);

    protected override void OnDisable() => FoliageWalkers.All.Remove(this);
}
