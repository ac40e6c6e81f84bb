using Game.Match.Skills;

namespace Game.Match.Pools;

/// <summary>How many objects of each kind a match makes while it loads; more are made when they run out.</summary>
public sealed partial class GamePoolConfig : DataAsset
{
    [Field] public int ShotgunProjectileRendererCapacity { get; set; }
    [Field] public int ArrowProjectileRendererCapacity { get; set; }
    [Field] public int SpearProjectileRendererCapacity { get; set; }
    [Field] public int BombProjectileRendererCapacity { get; set; }
    [Field] public int TimeBombRendererCapacity { get; set; }

    /// <summary>The effects around dropped skills.</summary>
    [Field] public OrderedDictionary<SkillRarity, int> SkillRarityEffects { get; set; } = [];

    [Field] public List<DroppableRendererConfig> DroppableRenderers { get; set; } = [];
}
