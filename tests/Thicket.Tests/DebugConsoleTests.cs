using Engine.Input;
using Engine.Ui;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Match.Cheats;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Cheats;
using Game.Platform.Preferences;
using Game.Screens.Cheats;
using Game.Screens.Hud;
using Game.Screens.Results;
using MatchType = Game.Match.Flow.MatchType;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>Tries all entries of the debug console.</summary>
public sealed class DebugConsoleTests() : AccountsTest(allowsCheats: true)
{
    /// <summary>Entries that make the game unusable, fill the disk, or fail on purpose.</summary>
    private static readonly string[] Fatal = ["DeleteAssetBundlesCache", "TurnOffRendering", "TakeMemorySnapshot", "RecordNextGC", "ThrowException", "RaiseFakeException", "NullReferenceExceptionInsideCallback"];

    /// <summary>Entries that log an error on purpose, to show how that looks.</summary>
    private static readonly string[] Failing = ["NullReferenceExceptionInsideCallback", "ThrowException", "SendExceptionLog", "EngineAbort", "EngineFatalError", "MemoryAccessViolation", "LogCharacterSpeed"];

    /// <summary>Buttons that have no meaning in this game; the page about the console says why.</summary>
    private static readonly string[] Unanswered =
    [
        "BypassChinaLoginVerify", "ChangeDSI", "ChangePlayer", "ClearCollectionsAssetsCache", "ClosePopup", "ExecuteGooglePlayPassWorker", "GameplayPerformanceTest", "MockPlayerStatusCache",
        "OnDependencyLoaded", "OpenPopup1", "OpenPopup2", "ResetTestPlayers", "SelfHitSpecial", "TeamFightPerformanceTest", "TestFindMatch", "ToggleLiveopsLogs",
    ];

    /// <summary>Buttons for players who are still learning the game, and for programs with a window.</summary>
    private static readonly string[] ForOthers =
    [
        "CompleteBaseTutorial", "CompleteSingleBaseTutorialStep", "CompleteTutorial", "HighLevelSetup", "Lv3SoloSetup", "Lv3TeamSetup", "MidLevelSetup", "ResetPlayer", "ResetPlayerBackup",
        "ResetPlayerToken", "SetNoVSync", "SetVSyncEvery2Blank", "SetVSyncEveryBlank", "Setup", "UnlockEverything",
    ];

    private readonly List<string> _errors = [];

    [Fact]
    public void Every_entry_does_what_it_says_in_the_menus_and_in_a_match()
    {
        using var ann = Begin();
        var inMenus = TryAll(ann, () => ann.IsAtHome && !GameCore.Enabled, () => ComeHome(ann));
        var inMatch = TryAll(ann, static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running }, () =>
        {
            ComeHome(ann);
            ann.Play();
        });
        Assert.True(_errors.Count == 0, string.Join('\n', _errors));

        // Disabled entries are skipped, so at least these must have been enabled.
        Assert.Empty(((string[])["LocalMatch", "SwitchToCharacter", "SetQualityLow", "ChangeAccount"]).Except(inMenus));
        Assert.Empty(((string[])["KillAllBots", "UseDizzy", "ResetRedZone"]).Except(inMatch));
        using var _ = ann.Runtime.Enter();
        ann.Runtime.Get<DebugConsoleAccess>().Open();
        var grey = ((string[])[DebugPages.Cheats, DebugPages.QA, DebugPages.China]).SelectMany(ann.Runtime.Get<DebugConsole>().EntriesOf).OfType<ActionEntry>().Where(static entry => !entry.IsHeard);
        Assert.Equal(Unanswered, grey.Select(static entry => entry.Name).Except([.. inMenus, .. inMatch, .. ForOthers]).Order(StringComparer.Ordinal));
    }

    [Theory]
    [InlineData("LocalMatch", "train", MatchType.LocalSolo)]
    [InlineData("LocalMatchWithTutorialRules", "tutorial_bot_2", MatchType.LocalSolo)]
    [InlineData("LocalOnboardingMatch", "onboarding", MatchType.LocalTutorialOnboarding)]
    [InlineData("LocalDeathMatch", "deathmatch", MatchType.LocalTeamDeathMatch)]
    public void Matches_begin_in_the_menus_alone_and_count_for_nothing(string button, string rules, MatchType type)
    {
        using var ann = Begin();
        var before = ann.Account.Player.Data.Clone();
        Press(ann, button);
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        Assert.Equal((rules, type), (GameCore.Instance!.CurrentRuleset.RulesetName, GameCore.Instance.RefereeHolder.MatchType));
        Assert.False(Find(ann, button).IsHeard);
        ComeHome(ann);
        Assert.Equal(before, ann.Account.Player.Data);
    }

    [Fact]
    public void Another_animal_is_played_at_once_and_belongs_to_the_account()
    {
        using var ann = Begin();
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        var wish = ann.Runtime.Get<DebugMenuOptionsQA_SwitchCharacter>();
        var items = wish.Entries.OfType<ChoiceEntry>().Where(static entry => entry.Name.StartsWith("Item", StringComparison.Ordinal)).Take(2).ToArray();
        using (ann.Runtime.Enter())
        {
            wish.TargetCharacter = CharacterEnum.Octopus;
            foreach (var item in items)
                item.Step(1);
        }

        Assert.Equal(2, wish.ItemsSelected.Where(static key => key.Length > 0).Distinct().Count());
        Press(ann, "SwitchToCharacter");
        ann.Until(() => ann.Account.Inventory.Data.SelectedCharId == "octopus" && ann.Runtime.Get<MainPlayerHolder>().Behaviour is { Profile.CharacterKey: "octopus" });
        ComeHome(ann);
        ann.Restart();
        Assert.Equal("octopus", ann.Account.Inventory.Data.SelectedCharId);
    }

    [Fact]
    public void A_match_can_be_one_that_nobody_loses_and_that_shows_nothing_but_itself()
    {
        using var ann = Begin();
        foreach (var name in (string[])["FullLife", "NoGameUI"])
            Set(ann, name);

        Press(ann, "LocalMatch");
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        using var _ = ann.Runtime.Enter();
        Assert.True(ann.Runtime.Get<MainPlayerHolder>().Behaviour!.GetComponent<HealthController>()!.Invincible);
        Assert.Equal(0, ann.Runtime.Scenes.FindFirst<GameplayView>()!.GetComponent<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void A_program_without_cheats_has_no_console()
    {
        var folder = Directory.CreateTempSubdirectory("player");
        using (var program = new MatchProgram(isHeadless: false, RoleOptions.Read([], hasHost: false)!, new RuntimeOptions { PersistentFolder = folder.FullName }))
        {
            program.Runtime.Get<InputState>().SetKey(Key.F1, isDown: true);
            program.Runtime.Frame(0.1);
            Assert.Null(program.Runtime.Scenes.FindFirst<DebugConsoleView>());
            Assert.DoesNotContain(program.Runtime.Services, static service => service is DebugConsoleAccess);
        }

        folder.Delete(recursive: true);
    }

    [Fact]
    public void Whoever_only_plays_has_nothing_of_it_in_the_menus_or_in_a_match()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        Assert.DoesNotContain(ann.Runtime.Services, static service => service is DebugConsole or DebugConsoleAccess);
    }

    [Theory]
    [InlineData("Setup")]
    [InlineData("CompleteTutorial")]
    [InlineData("CompleteBaseTutorial")]
    [InlineData("UnlockEverything")]
    public void Whoever_knows_the_game_is_at_home_at_once(string button)
    {
        using var ann = BeginToLearn();
        Press(ann, button);
        ann.WaitForHome();
        Assert.True(ann.Runtime.Get<Player>().HasServerAccount);
        Assert.False(Find(ann, button).IsHeard);
    }

    [Theory]
    [InlineData("Lv3TeamSetup", 2, 1)]
    [InlineData("MidLevelSetup", 5, 1)]
    [InlineData("UnlockEverything", 10, 44)]
    public void A_new_account_becomes_what_the_tester_wants(string button, int league, int animals)
    {
        using var ann = BeginToLearn();
        Press(ann, button);
        ann.WaitForHome();
        ann.Until(() => ann.Account.Player.Data.League == league && ann.Account.Inventory.Data.Characters.Count(static character => character.IsUnlocked) == animals);
    }

    [Fact]
    public void Whoever_learns_the_game_can_skip_a_step_or_begin_with_all_of_it_anew()
    {
        using var ann = BeginToLearn();
        PressAndStart(ann, "CompleteSingleBaseTutorialStep");
        Assert.Equal(MetagameTutorialStepType.Onboarding, TutorialRules.GetStep(ann.Account));
        var id = ann.Runtime.Get<Player>().PublicId;
        using (ann.Runtime.Enter())
            PlayerPreferences.CustomGameServerIp = "10.0.0.1";

        PressAndStart(ann, "ResetPlayer");
        Assert.Equal(MetagameTutorialStepType.SelectCharacterName, TutorialRules.GetStep(ann.Account));
        Assert.NotEqual(id, ann.Runtime.Get<Player>().PublicId);
        using var _ = ann.Runtime.Enter();
        Assert.Empty(PlayerPreferences.CustomGameServerIp);
    }

    [Fact]
    public void After_all_content_was_deleted_the_program_can_still_be_ended()
    {
        using var ann = Begin();
        Press(ann, "DeleteAssetBundlesCache");
        ann.Wait(1);
        Assert.Empty(ann.Runtime.Scenes.FindAll<Game.Screens.Navigation.View>());
        using var _ = ann.Runtime.Enter();
        ann.Runtime.Quit();
        Assert.True(ann.Runtime.IsQuitting);
    }

    /// <summary>Starts the game as a new player, who has no account on any server yet.</summary>
    private PlayerProgram BeginToLearn()
    {
        var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        ann.Runtime.Get<DebugConsoleAccess>();
        ann.Until(() => ann.IsReady);
        return ann;
    }

    private static void Set(PlayerProgram ann, string name)
    {
        using var _ = ann.Runtime.Enter();
        ann.Runtime.Get<DebugConsole>().EntriesOf(DebugPages.Cheats).OfType<SwitchEntry>().Single(entry => entry.Name == name).Value = true;
    }

    private static void PressAndStart(PlayerProgram ann, string button)
    {
        Press(ann, button);
        ann.Until(() => !ann.IsReady);
        ann.Until(() => ann.IsReady);
    }

    private static ActionEntry Find(PlayerProgram ann, string button)
    {
        using var _ = ann.Runtime.Enter();
        var console = ann.Runtime.Get<DebugConsole>();
        return console.EntriesOf(DebugPages.Cheats).Concat(console.EntriesOf(DebugPages.QA)).OfType<ActionEntry>().First(entry => entry.Name == button);
    }

    private static void Press(PlayerProgram ann, string button)
    {
        var entry = Find(ann, button);
        using var _ = ann.Runtime.Enter();
        Assert.True(entry.IsHeard);
        entry.Press();
    }

    private PlayerProgram Begin()
    {
        var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        ann.Runtime.Get<DebugConsoleAccess>();
        ann.Restart();
        return ann;
    }

    /// <summary>Presses or changes all enabled entries, each from the same place in the game.</summary>
    /// <returns>The names of the enabled entries.</returns>
    private HashSet<string> TryAll(PlayerProgram ann, Func<bool> isThere, Action goThere)
    {
        var tried = new HashSet<string>();
        var console = ann.Runtime.Get<DebugConsole>();
        foreach (var name in (string[])[DebugPages.Cheats, DebugPages.QA, DebugPages.China])
        {
            DebugEntry[] entries;
            using (ann.Runtime.Enter())
                entries = [.. console.EntriesOf(name).Where(static entry => !Fatal.Contains(entry.Name))];

            Assert.NotEmpty(entries);
            foreach (var entry in entries)
            {
                if (!isThere())
                {
                    goThere();
                    ann.Until(isThere);
                }

                var place = $"{name}/{entry.Category}/{entry.Name}";
                void Note(LogEntry line)
                {
                    if (line.Type >= LogType.Error && !Failing.Contains(entry.Name))
                        _errors.Add($"{place}: {line}");
                }

                ann.Runtime.Log.Received += Note;
                using (ann.Runtime.Enter())
                {
                    if (Use(entry))
                        tried.Add(entry.Name);
                }

                ann.Wait(0.3);
                ann.Runtime.Log.Received -= Note;
            }
        }

        return tried;
    }

    private static bool Use(DebugEntry entry)
    {
        entry.Refresh();
        if (!entry.IsHeard)
            return false;

        if (entry is ActionEntry action)
        {
            action.Press();
            action.Press();
        }
        else if (entry is SwitchEntry toggle)
        {
            var before = toggle.Value;
            toggle.Value = !before;
            Assert.Equal(!before, toggle.Value);
            toggle.Value = before;
        }
        else if (entry is NumberEntry number)
        {
            var before = number.Text;
            number.Increase();
            Assert.NotEqual(before, number.Text);
            number.Write(before);
            Assert.Equal(before, number.Text);
        }
        else if (entry is ChoiceEntry choice)
        {
            var before = choice.Value;
            choice.Step(1);
            choice.Step(-1);
            Assert.Equal(before, choice.Value);
        }

        return true;
    }

    /// <summary>Leaves the match, if there is one. A practice match has no summary and leads home at once.</summary>
    private static void ComeHome(PlayerProgram ann)
    {
        using (ann.Runtime.Enter())
            ann.Runtime.Find<MatchExit>()?.Leave();

        ann.Until(() => ann.Top is SummaryScreenViewController || (ann.IsAtHome && !GameCore.Enabled));
        if (ann.Top is SummaryScreenViewController)
            ann.Press("ExitGamePlay");

        ann.WaitForHome();
    }
}
