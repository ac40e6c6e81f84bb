/*
 * Tests the data and rules of a ruleset without running a match: copying, the choice of bots by
 * trophies, the choice of level badges and the restart of rules. Load writes a small XML asset
 * with its bot profiles to a folder below the persistent one and reads it back through the asset
 * database, so the parsing is tested along with the lookups.
 */
using Game.Match.Bots;
using Game.Match.Rulesets;
using Game.Match.WorldHud;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Rulesets;

public sealed class RulesetTests : RuntimeTest
{
    private readonly string _folder;

    public RulesetTests()
    {
        _folder = Directory.CreateDirectory(Path.Combine(Runtime.Options.PersistentFolder, "content")).FullName;
        ContentTypes.Include(typeof(RulesetData).Assembly);
    }

    /// <summary>
    /// The copy gets its own bot configuration, since a match counts MaxTotalGuardsSpawned down: 5
    /// becomes 4 in the copy and stays 5 in the source. The server's configuration is shared. Copy
    /// is called through the base type and must still return the derived one.
    /// </summary>
    [Fact]
    public void A_match_counts_its_own_guards_down()
    {
        var ruleset = new RulesetDataTDM { MatchDuration = 9, BotsConfigObject = new BotConfigObject { MaxTotalGuardsSpawned = 5 }, LocalConfigData = new ServerConfigData() };
        var copy = (RulesetDataTDM)((RulesetData)ruleset).Copy();
        copy.BotsConfigObject!.MaxTotalGuardsSpawned--;

        Assert.Equal(5, ruleset.BotsConfigObject.MaxTotalGuardsSpawned);
        Assert.Equal(9, copy.MatchDuration);
        Assert.Same(ruleset.LocalConfigData, copy.LocalConfigData);
    }

    /// <summary>
    /// With 650 trophies both ranges from 300 on fit, and the first of them wins: Simple with B,
    /// not Pro with C. Below 0 the lowest range is used. Master names no profile and falls back to
    /// A, by trophies and by strategy alike.
    /// </summary>
    [Theory]
    [InlineData(650, BotStrategy.Simple, "B")]
    [InlineData(5000, BotStrategy.Master, "A")]   // a range without a bot profile of its own
    [InlineData(-5, BotStrategy.Noob, "A")]
    public void Trophies_choose_the_bots(int trophies, BotStrategy strategy, string name)
    {
        var bots = Load<BotConfigObject>("""
            <BotConfigObject>
              <botRanges>
                <item minTrophies="0" strategy="Noob" botProfile="@A"/>
                <item minTrophies="300" strategy="Simple" botProfile="@B"/>
                <item minTrophies="300" strategy="Pro" botProfile="@C"/>
                <item minTrophies="1000" strategy="Master"/>
              </botRanges>
            </BotConfigObject>
            """);

        Assert.Equal(name, bots.GetProfilesByTrophies(trophies, out var chosen)!.Name);
        Assert.Equal(strategy, chosen);
        Assert.Equal(name, bots.GetProfilesByStrategy(strategy)!.Name);
    }

    /// <summary>
    /// The outer entries are open-ended: -5 takes the icon of -2, and 4 that of 2. A difference of
    /// 1 lies between the entries for 0 and 2 and gets the default.
    /// </summary>
    [Theory]
    [InlineData(-5, "low")]
    [InlineData(0, "even")]
    [InlineData(1, "default")]
    [InlineData(4, "high")]
    public void Badges_go_by_the_difference_of_levels(int delta, string icon)
    {
        // The icons must exist as files before the configuration that names them is loaded.
        foreach (var name in new[] { "low", "even", "high", "default" })
            File.WriteAllText(Path.Combine(_folder, name + ".svg"), "<svg/>");

        var badges = Load<DeltaLevelConfig>("""<DeltaLevelConfig enemyIcons="-2: low, 0: even, 2: high" defaultEnemyIconAddress="default"/>""");
        Assert.Equal(icon, badges.GetIconByLevelDeltaForEnemy(delta)!.Name);
    }

    /// <summary>
    /// The second call cleans the running rules up before it starts them again. Without the
    /// cleanup, Running would be 2.
    /// </summary>
    [Fact]
    public void Rules_start_over()
    {
        var rules = new RulesCollection();
        var score = new ScoreRules();
        rules.InitializeFromList([score]);
        rules.InitializeFromList([score]);

        Assert.Equal(1, score.Running);
        // Rules are found by a base type as well as by the name of their own class.
        Assert.Same(score, rules.GetRulesComponent<VictoryRules>());
        Assert.Same(score, rules.GetRulesComponent(nameof(ScoreRules)));
    }

    private T Load<T>(string asset) where T : class
    {
        foreach (var name in new[] { "A", "B", "C" })
            File.WriteAllText(Path.Combine(_folder, name + ".xml"), "<BotProfileObject/>");

        File.WriteAllText(Path.Combine(_folder, "Sample.xml"), asset);
        return Runtime.Current.Get<AssetDatabase>().Open(_folder, "Samples").Load<T>("Sample")!;
    }

    private abstract class VictoryRules : Rules;

    private sealed class ScoreRules : VictoryRules
    {
        public int Running { get; private set; }

        public override void Initialize() => Running++;

        public override void Cleanup() => Running = 0;
    }
}
