using System.Diagnostics.CodeAnalysis;
using Game.Match.Animals;
using Game.Match.Rulesets;
using Game.Match.Status;
using Game.Platform.Assets;
using Game.Platform.Ui;

namespace Game.Match.Configuration;

/// <summary>Loads the configuration assets of matches from a content bundle and holds the selected ruleset.</summary>
public sealed class GameConfig
{
    private readonly IAssetBundleWrapper _bundle;
    private Lazy<RulesetData?> _actualRuleset;

    public GameConfig(IAssetBundleWrapper bundle)
    {
        _bundle = bundle;
        SkillsConfig = new GameSkillsConfig(bundle);
        SetDefaultRuleset();
    }

    public GameSkillsConfig SkillsConfig { get; }

    /// <summary>The selected ruleset, or the default one. Matches work on copies of it.</summary>
    public RulesetData? ActualRuleset
    {
        get => _actualRuleset.Value;
        set => _actualRuleset = new Lazy<RulesetData?>(value);
    }

    public RulesetData? GetRuleset(Predicate<RulesetData> predicate) =>
        Find<RulesetsData>() is { Rulesets: var rulesets } ? rulesets.Find(predicate) : null;

    /// <summary>Returns a copy of a ruleset, so that changes never reach the asset.</summary>
    public RulesetData? GetRulesetCopy(string rulesetName)
    {
        var ruleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);
        return ruleset.Exists() ? ruleset.Copy() : null;
    }

    /// <summary>Returns a copy of a mode's ruleset for a day. During a festival, the festival's ruleset replaces it under the same name.</summary>
    public RulesetData? GetRulesetCopy(string rulesetName, DateTime day)
    {
        var celebrated = Find<RulesetsData>() is { Festivals: var festivals } ? festivals.Find(festival => festival.Mode == rulesetName && festival.IsOn(day))?.Ruleset : null;
        if (!celebrated.Exists())
            return GetRulesetCopy(rulesetName);

        var ruleset = celebrated.Copy();
        ruleset.RulesetName = rulesetName;
        return ruleset;
    }

    /// <summary>Selects the default ruleset but loads it only when it is read, because most callers select another one first.</summary>
    [MemberNotNull(nameof(_actualRuleset))]
    public void SetDefaultRuleset() => _actualRuleset = new Lazy<RulesetData?>(() => GetRuleset(static ruleset => ruleset.DefaultRuleset));

    public void SetRuleSetByName(string rulesetName) => ActualRuleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);

    public StatusValue? GetStatusValue(string name) => Load<StatusValue>(name);

    /// <summary>
    /// Returns the single asset of a configuration class, found by the class's name or by the name in <see cref="ConfigAttribute"/>.
    /// </summary>
    public T? Find<T>() where T : DataAsset => Load<T>(Classes.With<ConfigAttribute>().On(typeof(T))?.Key ?? typeof(T).Name);

    public T? Load<T>(string name) where T : class => _bundle.LoadAsset<T>(name, cacheAsset: true);
}
