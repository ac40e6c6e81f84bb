using Game.Match.Skills;

namespace Game.Match.Bots;

/// <summary>Settings for the bots and guards of a ruleset.</summary>
/// <remarks>Matches count down the remaining guards in this object, so each one works on a copy.</remarks>
public sealed partial class BotConfigObject : DataAsset
{
    [Field] public BotMatchmakingSelectorConfig? MatchmakingSelectorConfig { get; set; }

    [Field] public OrderedDictionary<SkillRarity, int> GuardRarityWeight { get; set; } = [];
    [Field] public OrderedDictionary<SkillCategory, int> GuardWeaponWeight { get; set; } = [];

    /// <summary>Whether to replace fallen guards by new ones.</summary>
    [Field] public bool GuardRespawn { get; set; }

    [Field] public bool StartMaxGuardsSpawned { get; set; }
    [Field] public float GuardSpawnCooldownInSeconds { get; set; }
    [Field] public float GuardRespawnCooldownInSeconds { get; set; } = 5;
    [Field] public int MaxGuardsInGame { get; set; } = 6;

    /// <summary>How many guards may still appear; -1 for no limit.</summary>
    [Field] public int MaxTotalGuardsSpawned { get; set; } = -1;

    [Field] public bool LegendaryRespawn { get; set; }
    [Field] public bool StartMaxLegendarySpawned { get; set; }
    [Field] public float LegendarySpawnCooldownInSeconds { get; set; } = 10;
    [Field] public float LegendaryRespawnCooldownInSeconds { get; set; } = 15;
    [Field] public int MaxLegendaryInGame { get; set; } = 1;

    /// <summary>Object whose children mark the spawn points of legendary guards.</summary>
    [Field] public SceneObject? LegendarySpawnLocations { get; set; }

    /// <summary>How many legendary guards may still appear; -1 for no limit.</summary>
    [Field] public int MaxTotalLegendarySpawned { get; set; } = -1;

    /// <summary>Whether to use each spawn point for only one legendary guard.</summary>
    [Field] public bool DiscardPointAfterLegendarySpawn { get; set; }

    /// <summary>Effect that announces a legendary guard.</summary>
    [Field] public SceneObject? LegendaryGuardSpawnVfx { get; set; }

    /// <summary>Seconds from the effect to the guard's arrival.</summary>
    [Field] public float VfxBeforeLegendarySpawn { get; set; } = 10;
}
