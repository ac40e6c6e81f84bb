using Game.Account.Modes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Tutorials;

/// <summary>Starts a new player's first match once an animal is chosen, and goes home after it.</summary>
[Service<IOnboarding>]
public sealed partial class FirstSteps : IOnboarding
{
    private const string FirstSight = "first sight";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MatchEntry Matches { get; }
    [Dependency] private partial IMatchHost Host { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial IAppDelegate App { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    public bool IsOffered => true;

    public void Begin()
    {
        switch (Caches.PlayerCache.TutorialStep)
        {
            case MetagameTutorialStepType.SelectCharacterName:
                ChooseAnimal().Forget();
                break;
            case MetagameTutorialStepType.Onboarding:
                PlayFirstMatch();
                break;
            default:
                Wireframe.PresentMetagame(static () => new NavigationViewController(), static menus => menus.GoHome());
                break;
        }
    }

    private async Task ChooseAnimal()
    {
        Wireframe.PresentLoadingView(FirstSight);
        var choice = new OnboardingSelectCharacterViewController();
        Wireframe.PresentGameplay(choice);
        await Uncover();

        // Preparing the match uses the time in which the player chooses an animal.
        await GameTask.NextFrame();
        Host.Matches.Prepare().Forget();
        await choice.Choice;
        var (name, matches) = PlayerPreferences.FindMostPlayed();

        // A publisher's users are different people.
        var mayKnowGame = Player.UserId.Length == 0 && matches >= TutorialConstants.MatchesToLearn;
        var isSkipped = mayKnowGame && await Screens.Ask("notice", "skip_tutorial_description", yes: "skip_tutorial", no: "popup_button_no", on: choice)
            && await OnboardingCheats.Skip(() => GoHomeAs(name, matches));
        if (!isSkipped)
            PlayFirstMatch();
    }

    /// <summary>Spares players who have learnt the game on another server the first matches on this one. Home then shows all that they know.</summary>
    private void GoHomeAs(string name, int matches)
    {
        if (name.Length > 0)
            LocalTutorialPlayer.SaveLocalPlayer(Player, LocalTutorialPlayer.FetchPlayer(Player) with { Name = name });

        PlayerPreferences.NumberOfMatchesPlayed = matches;
        Analytics.Send(new SkipTutorialView.Skipped());
        App.RestartGame();
    }

    /// <summary>Hides the loading screen once the landscape is complete, or after some time at the latest.</summary>
    private async Task Uncover()
    {
        if (Runtime.Current.Scenes.FindFirst<LandView>() is var land && land.Exists())
            await land.WhenWhole();

        Wireframe.DismissLoading(FirstSight);
    }

    private void PlayFirstMatch() => Matches.Play(new MatchWish { Lesson = GameModeType.Onboarding });
}
