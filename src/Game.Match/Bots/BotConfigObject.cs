using Game.Match.Skills;

namespace Game.Match.Bots;

/// <summary>The bots and guards of a ruleset.</summary>
/// <remarks>Matches count their guards down in here, so each one has a copy of its own.</remarks>
public sealed partial class BotConfigObject : DataAsset
{
    [Field] public BotMatchmakingSelectorConfig? MatchmakingSelectorConfig { get; set; }

    [Field] public OrderedDictionary<SkillRarity, int> GuardRarityWeight { get; set; } = [];
    [Field] public OrderedDictionary<SkillCategory, int> GuardWeaponWeight { get; set; } = [];

    /// <summary>New guards come for those who fell.</summary>
    [Field] public bool GuardRespawn { get; set; }

    [Field] public bool StartMaxGuardsSpawned { get; set; }
    [Field] public float GuardSpawnCooldownInSeconds { get; set; }
    [Field] public float GuardRespawnCooldownInSeconds { get; set; } = 5;
    [Field] public int MaxGuardsInGame { get; set; } = 6;

    /// <summary>How many guards may still come; -1 for no end.</summary>
    [Field] public int MaxTotalGuardsSpawned { get; set; } = -1;

    [Field] public bool LegendaryRespawn { get; set; }
    [Field] public bool StartMaxLegendarySpawned { get; set; }
    [Field] public float LegendarySpawnCooldownInSeconds { get; set; } = 10;
    [Field] public float LegendaryRespawnCooldownInSeconds { get; set; } = 15;
    [Field] public int MaxLegendaryInGame { get; set; } = 1;

    /// <summary>The places where legendary guards appear, as its children.</summary>
    [Field] public SceneObject? LegendarySpawnLocations { get; set; }

    /// <summary>How many legendary guards may still come; -1 for no end.</summary>
    [Field] public int MaxTotalLegendarySpawned { get; set; } = -1;

    /// <summary>No second legendary guard appears in one place.</summary>
    [Field] public bool DiscardPointAfterLegendarySpawn { get; set; }

    /// <summary>Announces a legendary guard.</summary>
    [Field] public SceneObject? LegendaryGuardSpawnVfx { get; set; }

    /// <summary>In seconds.</summary>
    [Field] public float VfxBeforeLegendarySpawn { get; set; } = 10;
}
