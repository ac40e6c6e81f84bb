using Game.Account.Modes;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Rulesets;

/// <summary>The settings of one kind of match. Every match uses a copy.</summary>
public partial class RulesetData : DataAsset
{
    [Field] private StringValue? _arenaScene;
    [Field] private List<Rules> _rules = [];

    /// <summary>Whether the ruleset is selected by default.</summary>
    [Field] public bool DefaultRuleset { get; set; }

    /// <summary>The name of the ruleset in lower case.</summary>
    [Field] public string RulesetName { get; set; } = "";

    [Field] public GameModeType GameModeType { get; set; }
    [Field] public ArenaDataDefinitions? ArenaDefinitions { get; set; }

    /// <summary>The number of players, teams and guards in an offline match.</summary>
    [Field] public ServerConfigData? LocalConfigData { get; set; }

    [Field] public BotConfigObject? BotsConfigObject { get; set; }

    /// <summary>Objects whose children mark the places for players, guards and droppables.</summary>
    [Field] public SceneObject? PlayerSpawnPoints { get; set; }

    [Field] public SceneObject? GuardLandingPoints { get; set; }
    [Field] public SceneObject? DroppablePoints { get; set; }
    [Field] public BarrelData? BarrelData { get; set; }
    [Field] public bool DisableBarrelsAndDestructibles { get; set; }

    /// <summary>Objects whose children mark the places for crates and for panes of glass.</summary>
    [Field] public SceneObject? DestructiblePoints { get; set; }

    [Field] public SceneObject? DestructibleGlassBoxPoints { get; set; }

    /// <summary>Whether the zone closes during the match.</summary>
    [Field] public bool EnableRedZone { get; set; }

    [Field] public RedZoneData? RedZoneData { get; set; }
    [Field] public SceneObject? RedZonePoints { get; set; }

    /// <summary>Whether the referee runs the match around a single player, with only a few opponents near them at a time.</summary>
    [Field] public bool UseLocalReferee { get; set; }

    /// <summary>The share of bots that live, by the share by which the zone has closed, in an offline match.</summary>
    [Field] public AnimationCurve? AliveBotsCurve { get; set; }

    [Field] public AnimationCurve? AliveGuardsCurve { get; set; }
    [Field] public float AliveBotsPercentageToPreferGuard { get; set; } = 0.75f;

    /// <summary>The number of a tutorial match, in the order in which they are played.</summary>
    [Field] public int MatchNumber { get; set; }

    /// <summary>Whether the player of an offline match gets the main character in place of the chosen one.</summary>
    [Field] public bool UseCustomMainChar { get; set; }

    [Field] public string MainCharacterKey { get; set; } = "";
    [Field] public bool ShouldRespawn { get; set; }
    [Field] public float RespawnInvincibilityInSeconds { get; set; } = 3;
    [Field] public float RespawnDelayInSeconds { get; set; } = 3;
    [Field] public float MaxOnGroundTimeInSeconds { get; set; } = 10;
    [Field] public float MaxReviveTimeInSeconds { get; set; } = 10;

    /// <summary>Whether players cannot move before the match starts.</summary>
    [Field] public bool BlockMinigameMovement { get; set; }

    /// <summary>Whether skills have no cooldown.</summary>
    [Field] public bool DisableSkillsCooldown { get; set; }

    /// <summary>Whether the match uses a fixed random seed, so that it is the same each time.</summary>
    [Field] public bool UseCustomRandomSeed { get; set; }

    [Field] public int Seed { get; set; }

    /// <summary>The rules for deaths and the end of the match; null for the default ones.</summary>
    [Field] public GameMatchBehaviour? MatchBehaviour { get; set; }

    /// <summary>The templates of the objects that the match spawns over the network.</summary>
    [Field] public List<SceneObject> NetworkRegisteredTemplates { get; set; } = [];

    /// <summary>The group whose game modes apply. The server sets it on the match's copy.</summary>
    public string? GameModeSlotsGroup { get; set; }

    /// <summary>The active rules; null before <see cref="Initialize"/>.</summary>
    public RulesCollection? RulesCollection { get; private set; }

    public string ArenaSceneName => _arenaScene.Exists() ? _arenaScene.Value : "";

    /// <summary>Replaces the active rules by new ones.</summary>
    public void Initialize()
    {
        RulesCollection?.Clear();
        RulesCollection = new RulesCollection();
        RulesCollection.InitializeFromList(_rules);
    }

    /// <summary>Copies the settings of bots as well, because matches count down the number of guards in them.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((RulesetData)source, copy);
        if (BotsConfigObject.Exists())
            BotsConfigObject = BotsConfigObject.Copy();
    }
}
