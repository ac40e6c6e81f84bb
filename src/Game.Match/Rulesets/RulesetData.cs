using Game.Account.Modes;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Rulesets;

/// <summary>Describes one kind of match; every match works on a copy.</summary>
public partial class RulesetData : DataAsset
{
    [Field] private StringValue? _arenaScene;
    [Field] private List<Rules> _rules = [];

    /// <summary>The ruleset that is selected until another one is.</summary>
    [Field] public bool DefaultRuleset { get; set; }

    /// <summary>The lower-case name of the kind of match.</summary>
    [Field] public string RulesetName { get; set; } = "";

    [Field] public GameModeType GameModeType { get; set; }
    [Field] public ArenaDataDefinitions? ArenaDefinitions { get; set; }

    /// <summary>How many take part when the match is offline.</summary>
    [Field] public ServerConfigData? LocalConfigData { get; set; }

    [Field] public BotConfigObject? BotsConfigObject { get; set; }

    /// <summary>Places, as the children of each.</summary>
    [Field] public SceneObject? PlayerSpawnPoints { get; set; }

    [Field] public SceneObject? GuardLandingPoints { get; set; }
    [Field] public SceneObject? DroppablePoints { get; set; }
    [Field] public BarrelData? BarrelData { get; set; }
    [Field] public bool DisableBarrelsAndDestructibles { get; set; }

    /// <summary>Where crates stand, and panes of glass.</summary>
    [Field] public SceneObject? DestructiblePoints { get; set; }

    [Field] public SceneObject? DestructibleGlassBoxPoints { get; set; }

    /// <summary>The zone closes during the match.</summary>
    [Field] public bool EnableRedZone { get; set; }

    [Field] public RedZoneData? RedZoneData { get; set; }
    [Field] public SceneObject? RedZonePoints { get; set; }

    /// <summary>The referee of matches without a network.</summary>
    [Field] public bool UseLocalReferee { get; set; }

    /// <summary>How many bots live at a time of an offline match.</summary>
    [Field] public AnimationCurve? AliveBotsCurve { get; set; }

    [Field] public AnimationCurve? AliveGuardsCurve { get; set; }
    [Field] public float AliveBotsPercentageToPreferGuard { get; set; } = 0.75f;

    /// <summary>The place of a tutorial match among the others.</summary>
    [Field] public int MatchNumber { get; set; }

    /// <summary>Whoever plays offline gets the main character, whatever he has chosen.</summary>
    [Field] public bool UseCustomMainChar { get; set; }

    [Field] public string MainCharacterKey { get; set; } = "";
    [Field] public bool ShouldRespawn { get; set; }
    [Field] public float RespawnInvincibilityInSeconds { get; set; } = 3;
    [Field] public float RespawnDelayInSeconds { get; set; } = 3;
    [Field] public float MaxOnGroundTimeInSeconds { get; set; } = 10;
    [Field] public float MaxReviveTimeInSeconds { get; set; } = 10;

    /// <summary>Players wait where they are until the match starts.</summary>
    [Field] public bool BlockMinigameMovement { get; set; }

    /// <summary>Skills are ready again as soon as they were used.</summary>
    [Field] public bool DisableSkillsCooldown { get; set; }

    /// <summary>Makes the match random the same every time.</summary>
    [Field] public bool UseCustomRandomSeed { get; set; }

    [Field] public int Seed { get; set; }

    /// <summary>What decides over deaths and the end; the referee's own way when there is none.</summary>
    [Field] public GameMatchBehaviour? MatchBehaviour { get; set; }

    /// <summary>What the match spawns over the network.</summary>
    [Field] public List<SceneObject> NetworkRegisteredTemplates { get; set; } = [];

    /// <summary>The group of players whose game modes count; the server sets it on the match's copy.</summary>
    public string? GameModeSlotsGroup { get; set; }

    /// <summary>The running rules; none before <see cref="Initialize"/>.</summary>
    public RulesCollection? RulesCollection { get; private set; }

    public string ArenaSceneName => _arenaScene.Exists() ? _arenaScene.Value : "";

    /// <summary>Starts the rules, in place of those that ran.</summary>
    public void Initialize()
    {
        RulesCollection?.Clear();
        RulesCollection = new RulesCollection();
        RulesCollection.InitializeFromList(_rules);
    }

    /// <summary>Matches count their guards down, so each copy gets bots of its own.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((RulesetData)source, copy);
        if (BotsConfigObject.Exists())
            BotsConfigObject = BotsConfigObject.Copy();
    }
}
