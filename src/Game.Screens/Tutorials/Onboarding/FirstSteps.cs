using Game.Account.Modes;
using Game.Account.Tutorials;
using Game.Metagame;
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
        PlayFirstMatch();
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
