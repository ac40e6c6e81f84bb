/*
 * Covers the page where players choose a game mode, and what home shows of it. The constructor
 * makes the player "ann", marks three slots as seen and records in _asked each mode that the
 * server is asked to set. Tests put a team into the cache with TeamOf, where the order of members
 * decides who leads, then tap cards and compare _asked with the cached team. Those about new modes
 * mark the trio slot as unseen again.
 */
using Engine.Ui;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Match.Rulesets;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Modes;

public sealed class GameModesTests : ScreenTest
{
    private const string SetGameMode = "metagame.teamHandler.setGameMode";

    private readonly List<string> _asked = [];

    public GameModesTests()
    {
        (Account.Player.Data.Id, Account.Player.Data.Trophies, Account.Player.Data.MaxTrophies, Account.Player.Data.TrophyRoadClaimed) = ("ann", 240, 240, 240);
        Account.Player.Touch();
        // A slot that was never seen would have to be uncovered before its mode can be tapped.
        foreach (var slot in (string[])["1_solo", "2_trio", "4_duo"])
            PlayerPreferences.SetLastSeenGameModeSlotInstance(slot, PlayerPreferences.CurrentTime());

        Runtime.Get<SampleServer>().Answer(SetGameMode, args =>
        {
            _asked.Add(((SetGameModeArgs)args).GameMode);
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
    }

    [Fact]
    public void A_mode_counts_once_the_server_has_taken_it()
    {
        var teams = Runtime.Get<MetagameCacheCollection>().TeamCache;
        teams.UpdateCache(TeamOf("ann", "bo"));
        Open<GameModesViewController>(Account);
        Tap("Deathmatch");
        On<GameModesViewController>();
        Tap("Trio");
        // The tap on the deathmatch sent nothing and left the page open, so trio is the single
        // request.
        Assert.Equal(["trio"], _asked);
        // The answer Ok alone doesn't change the cached team, which still plays solo.
        Assert.Equal("solo", teams.ActualTeam.TeamGameMode);
    }

    /// <summary>The player's place at the end is counted among all of them.</summary>
    [Fact]
    public void Cards_tell_how_many_fight()
    {
        Open<GameModesViewController>(Account);
        See("20 animals, 12 guards,\none winner");
    }

    [Fact]
    public void The_explanation_of_the_deathmatch_has_the_numbers_of_its_rules()
    {
        var assets = Runtime.Get<AssetDatabase>();
        var (rules, length) = (assets.Load<ScoreVictoryRules>("KillsForPoints")!, assets.Load<RulesetDataTDM>("DeathmatchRuleset")!.MatchDuration);
        // A kill is worth one point up to 61 seconds before the match length and two from 60
        // seconds before it.
        Assert.Equal((1, 2), (rules.GetPointsPerKill(length - 61), rules.GetPointsPerKill(length - 60)));
        // The points come from the rules themselves, so the text can't drift away from them
        // unnoticed.
        Assert.Contains($"The first team with {rules.PointsToEnd} points wins", Localize("game_mode_deathmatch_info"), StringComparison.Ordinal);
    }

    [Fact]
    public void Only_who_leads_a_team_decides_what_it_plays()
    {
        // "bo" comes first and leads, so the player "ann" may not choose.
        Runtime.Get<MetagameCacheCollection>().TeamCache.UpdateCache(TeamOf("bo", "ann"));
        Open<GameModesViewController>(Account);
        Tap("Trio");
        Assert.Empty(_asked);
        See("Only your team leader can change the mode");
    }

    [Fact]
    public void Home_calls_nothing_new_any_more_that_was_uncovered_and_paid_for()
    {
        Answer("metagame.gameModeHandler.revealGameMode", static _ => new RevealGameModeAnswer { Code = QuenzaCodes.Ok, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 57 } } });
        // Makes the trio new again, after the constructor has marked it as seen.
        PlayerPreferences.SetLastSeenGameModeSlotInstance("2_trio", -1);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        Open<MainMenuController>(Account);
        See("New!");
        // On home this is the current mode, and tapping it leads to the page with the modes.
        Tap("Solo");
        Tap("Reveal it!");
        Wait(1.5);
        See("57");
        Tap("Trio");
        On<MainMenuController>();
        // Uncovering the mode has to mark it as seen, or home would go on calling it new.
        Assert.DoesNotContain("New!", Texts);
    }

    [Fact]
    public void Something_new_is_uncovered_first()
    {
        Answer("metagame.gameModeHandler.revealGameMode", static _ => new RevealGameModeAnswer { Code = QuenzaCodes.Ok });
        PlayerPreferences.SetLastSeenGameModeSlotInstance("2_trio", -1);
        Runtime.Get<MetagameCacheCollection>().TeamCache.UpdateCache(TeamOf("ann", "bo"));
        Open<GameModesViewController>(Account);
        // The card keeps its name to itself until it is uncovered.
        Assert.DoesNotContain("Trio", Texts);
        Tap("Reveal it!");
        // This answer has no rewards, so the player stays on the page and can choose the mode
        // right away.
        On<GameModesViewController>();
        Assert.DoesNotContain("Reveal it!", Texts);
        Tap("Trio");
        Assert.Equal(["trio"], _asked);
    }

    [Fact]
    public void The_special_event_is_played_as_long_as_it_runs()
    {
        var player = Account.Player.Data;
        (player.Trophies, player.MaxTrophies, player.TrophyRoadClaimed) = (600, 600, 600);
        Account.Player.Touch();
        // The event is halfway through: it lasts 7200 seconds and ends in 3600.
        Account.Events.Replace(new DataEvents { Events = { new Event { Type = "event_single", Duration = 7200, EndsAt = (ulong)PlayerPreferences.CurrentTime() + 3600 } } });
        var (teams, schedule) = (Runtime.Get<MetagameCacheCollection>().TeamCache, Runtime.Get<GameModeSchedule>());
        var slot = schedule.Slots.Single(static slot => slot.IsEventSlot);
        teams.UpdateCache(TeamOf("ann"));
        Assert.Equal(GameModeTag.New, schedule.GetGameModeTag(slot));
        Open<GameModesViewController>(Account);
        Tap("Special event");
        // Choosing the event also takes the "new" tag off its slot.
        Assert.Equal((GameModeType.Event, null), (teams.ActualGameMode?.Type, schedule.GetGameModeTag(slot)));

        // Ten seconds past the end of the event.
        Wait(3610);
        Assert.Equal(GameModeType.Solo, teams.ActualGameMode?.Type);
        // The server hears "solo" both times. The event never goes out under a name of its own.
        Assert.Equal(["solo", "solo"], _asked);
        Open<GameModesViewController>(Account);
        Assert.False(Shows("event"));
    }

    [Fact]
    public void Six_modes_fit_beside_each_other()
    {
        // Replaces the configured slots before the page opens, so that it lays out exactly these
        // six cards.
        var config = new ConfigGameMode();
        foreach (var mode in (string[])["solo", "duo", "trio", "quad", "penta", "hepta"])
            config.Slots.Add(new GameModeSlot { Key = mode, GameModes = { new DataGameMode { Key = mode, TeamSize = 1 } } });

        Account.Config.GameModeConfig.UpdateConfig(config);
        Open<GameModesViewController>(Account);
        Wait(1);
        // Other findings of the review are ignored here, as just cards beyond the edge matter.
        Assert.DoesNotContain(LayoutReview.Run(), static problem => problem.Contains("outside", StringComparison.Ordinal));
    }

    /// <summary>
    /// The first member leads the team. Ids double as names, and the mode starts as solo.
    /// </summary>
    private static Team TeamOf(params ReadOnlySpan<string> members)
    {
        var team = new Team { Id = "k7m2q", GameMode = "solo" };
        foreach (var id in members)
            team.Members.Add(new TeamMember { Id = id, Name = id });

        return team;
    }
}
