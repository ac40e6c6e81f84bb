using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Phases;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Matches;

/// <summary>The waiting screen until a match has been found and its arena is loaded.</summary>
[Screen]
public sealed partial class MatchmakingViewController : SceneViewControllerImplementation<MatchmakingView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial AnimalLooks Animals { get; }
    [Dependency] private partial GameStateObserverController Phases { get; }

    private readonly MatchVisit? _visit;
    private TipsController? _tips;

    public MatchmakingViewController()
    {
    }

    internal MatchmakingViewController(MatchVisit visit) => _visit = visit;

    /// <summary>The player's animal in the match.</summary>
    [Bind]
    public CharacterObject? Animal =>
        Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    /// <summary>The animals of team mates.</summary>
    [Bind] public CharacterObject? FirstMate => FindMate(0);

    [Bind] public CharacterObject? SecondMate => FindMate(1);

    [Bind] public string ModeKey => Mode.GetNameKey();

    [Bind] public string StatusKey => HasGivenUp ? "matchmaking_leaving" : _visit is { IsReturn: true } ? "matchmaking_rejoin" : "matchmaking_loading";

    /// <summary>A tip to read while waiting.</summary>
    [Bind] public partial string Tip { get; private set; } = "";

    [Bind] public partial bool HasGivenUp { get; private set; }

    private GameModeType Mode => _visit?.Mode?.Type ?? GameModeType.Solo;

    protected override void Present()
    {
        base.Present();
        Phases.SetGameState(GameState.Matchmaking);
        ViewInstance.StartRoutine(ShowTips());
    }

    protected override void Dismiss()
    {
        Phases.UnsetGameState(GameState.Matchmaking);
        base.Dismiss();
    }

    /// <summary>Cancels the search. An arena that is being loaded has to be completed before the menus open.</summary>
    protected override void OnBackPressed()
    {
        HasGivenUp = true;
        _visit?.GiveUp();
    }

    private CharacterObject? FindMate(int number) =>
        Caches.TeamCache.ActualTeam.MembersWithoutMe.ElementAtOrDefault(number)?.ProtosTeamMember is { } mate ? Animals.Find(mate.ActiveChar, mate.ActiveCharSkin) : null;

    private IEnumerator<Wait> ShowTips()
    {
        _tips ??= new TipsController("tip_matchmaking_", Caches.InventoryCache.SelectedCharId, Mode);
        while (true)
        {
            Tip = _tips.FetchTip().Key;
            yield return Wait.Seconds((float)TipsController.DurationToShowTipInSeconds);
        }
    }

    [Sample]
    private static void Sample(Account.PlayerAccount account)
    {
        account.Inventory.Data.SelectedCharId = "tiger";
        account.Inventory.Data.Characters.Add(new Protos.DataCharacter { Id = "tiger" });
        account.Inventory.Touch();
        account.Get<Protos.Team>().Replace(new Protos.Team
        {
            Id = "p9c2x",
            GameMode = "trio",
            Members =
            {
                new Protos.TeamMember { Id = account.Player.Data.Id, ActiveChar = "tiger" },
                new Protos.TeamMember { Id = "bo", ActiveChar = "gorilla" },
                new Protos.TeamMember { Id = "cleo", ActiveChar = "penguin" },
            },
        });
    }
}

/// <summary>The view with a sky, the player's animal and a button to cancel.</summary>
public sealed partial class MatchmakingView : MenuView;
