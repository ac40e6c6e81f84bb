using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Pools;
using Game.Match.Rulesets;
using Game.Match.Status;
using Game.Match.Stickers;
using Game.Match.Tutorials;
using Game.Match.WorldHud;
using Game.Platform.Assets;
using Game.Platform.Ui;

namespace Game.Match.Configuration;

/// <summary>Finds the configuration assets of matches in a content bundle and holds the selected ruleset.</summary>
public sealed class GameConfig
{
    private readonly IAssetBundleWrapper _bundle;

    public GameConfig(IAssetBundleWrapper bundle)
    {
        _bundle = bundle;
        SkillsConfig = new GameSkillsConfig(bundle);
        SetDefaultRuleset();
    }

    public GameSkillsConfig SkillsConfig { get; }

    public CharactersConfigObject? CharactersConfig => Load<CharactersConfigObject>("CharactersConfigData");

    public StickersConfigObject? StickersConfig => Load<StickersConfigObject>("StickersConfigData");

    public ColorsConfigObject? ColorsConfig => Load<ColorsConfigObject>("ColorsConfigData");

    public TeamData? TeamData => Load<TeamData>("TeamData");

    public DeltaLevelConfig? DeltaLevelConfig => Load<DeltaLevelConfig>("DeltaLevelConfig");

    public AllGamePoolsConfig? AllGamePools => Load<AllGamePoolsConfig>("AllGamePoolsConfig");

    public ItemWeaponPropertyData? ItemWeaponPropertyData => Load<ItemWeaponPropertyData>("ItemWeaponPropertyData");

    public TutorialContextualTips? TutorialContextualTips => Load<TutorialContextualTips>("TutorialContextualTips");

    public RulesetsData? RulesetsData => Load<RulesetsData>("RulesetsData");

    public AbilitySystemConfig? AbilitySystemConfig => Load<AbilitySystemConfig>("AbilitySystemConfig");

    public IceHelperData? IceHelperData => Load<IceHelperData>("IceHelperData");

    /// <summary>Whose carrier wins more from those whom he kills.</summary>
    public StatusBehaviour? LuckyDropStatus => Load<StatusBehaviour>("LuckyDropStatusBehaviour");

    /// <summary>The selected ruleset; matches work on copies of it.</summary>
    public RulesetData? ActualRuleset { get; set; }

    public RulesetData? GetRuleset(Predicate<RulesetData> predicate) =>
        RulesetsData is { Rulesets: var rulesets } ? rulesets.Find(predicate) : null;

    /// <summary>An own copy of a ruleset; changes to it never reach the asset.</summary>
    public RulesetData? GetRulesetCopy(string rulesetName)
    {
        var ruleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);
        return ruleset.Exists() ? ruleset.Copy() : null;
    }

    public void SetDefaultRuleset() => ActualRuleset = GetRuleset(static ruleset => ruleset.DefaultRuleset);

    public void SetRuleSetByName(string rulesetName) => ActualRuleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);

    public StatusValue? GetStatusValue(string name) => Load<StatusValue>(name);

    private T? Load<T>(string name) where T : class => _bundle.LoadAsset<T>(name, cacheAsset: true);
}
