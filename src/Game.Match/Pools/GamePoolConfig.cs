using Game.Match.Skills;

namespace Game.Match.Pools;

/// <summary>The number of objects of each kind that a match creates while it loads. More are created when they run out.</summary>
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
