using Game.Account.Modes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Tutorials;

/// <summary>Takes new players into their first match as soon as they have an animal, and home from there.</summary>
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

        // Nobody chooses within the first frames, and whoever has chosen wants to play.
        await GameTask.NextFrame();
        Host.Matches.Prepare().Forget();
        await choice.Choice;
        PlayFirstMatch();
    }

    /// <summary>The first thing that somebody sees of the game is whole, unless that takes too long.</summary>
    private async Task Uncover()
    {
        if (Runtime.Current.Scenes.FindFirst<LandView>() is var land && land.Exists())
            await land.WhenWhole();

        Wireframe.DismissLoading(FirstSight);
    }

    private void PlayFirstMatch() => Matches.Play(new MatchWish { Lesson = GameModeType.Onboarding });
}
