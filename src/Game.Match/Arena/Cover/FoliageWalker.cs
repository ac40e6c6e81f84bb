namespace Game.Match.Arena;

/// <summary>Pushes tall plants aside where its object goes.</summary>
public sealed partial class FoliageWalker : Component
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    /// <summary>How far around itself a walker moves plants.</summary>
    public const float Reach = 1.5f;

    /// <summary>The player's own character can be seen through the plants around it.</summary>
    public bool IsOwn { get; set; }

    protected override void OnEnable() => FoliageWalkers.All.Add(this);

    protected override void OnDisable() => FoliageWalkers.All.Remove(this);
}
