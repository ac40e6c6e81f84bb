using System.Diagnostics.CodeAnalysis;
using Game.Match.Animals;
using Game.Match.Rulesets;
using Game.Match.Status;
using Game.Platform.Assets;
using Game.Platform.Ui;

namespace Game.Match.Configuration;

/// <summary>Finds the configuration assets of matches in a content bundle and holds the selected ruleset.</summary>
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

    /// <summary>The selected ruleset, the default one unless another was chosen; matches work on copies of it.</summary>
    public RulesetData? ActualRuleset
    {
        get => _actualRuleset.Value;
        set => _actualRuleset = new Lazy<RulesetData?>(value);
    }

    public RulesetData? GetRuleset(Predicate<RulesetData> predicate) =>
        Find<RulesetsData>() is { Rulesets: var rulesets } ? rulesets.Find(predicate) : null;

    /// <summary>An own copy of a ruleset; changes to it never reach the asset.</summary>
    public RulesetData? GetRulesetCopy(string rulesetName)
    {
        var ruleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);
        return ruleset.Exists() ? ruleset.Copy() : null;
    }

    /// <summary>An own copy of the ruleset by which a kind of match is played on a day. On a festival that is another one, under the same name.</summary>
    public RulesetData? GetRulesetCopy(string rulesetName, DateTime day)
    {
        var celebrated = Find<RulesetsData>() is { Festivals: var festivals } ? festivals.Find(festival => festival.Mode == rulesetName && festival.IsOn(day))?.Ruleset : null;
        if (!celebrated.Exists())
            return GetRulesetCopy(rulesetName);

        var ruleset = celebrated.Copy();
        ruleset.RulesetName = rulesetName;
        return ruleset;
    }

    /// <summary>Selects it without loading any, because most who make a configuration choose their own.</summary>
    [MemberNotNull(nameof(_actualRuleset))]
    public void SetDefaultRuleset() => _actualRuleset = new Lazy<RulesetData?>(() => GetRuleset(static ruleset => ruleset.DefaultRuleset));

    public void SetRuleSetByName(string rulesetName) => ActualRuleset = GetRuleset(candidate => candidate.RulesetName == rulesetName);

    public StatusValue? GetStatusValue(string name) => Load<StatusValue>(name);

    /// <summary>The configuration of which there is one, from the asset with the name of its class or that which <see cref="ConfigAttribute"/> gives.</summary>
    public T? Find<T>() where T : DataAsset => Load<T>(Classes.With<ConfigAttribute>().On(typeof(T))?.Key ?? typeof(T).Name);

    public T? Load<T>(string name) where T : class => _bundle.LoadAsset<T>(name, cacheAsset: true);
}
