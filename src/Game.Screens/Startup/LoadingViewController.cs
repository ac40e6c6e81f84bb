using Engine.Ui;
using Game.Platform.Loading;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>The loading screen, which covers all others.</summary>
[Screen]
public sealed partial class LoadingViewController : SceneViewControllerImplementation<LoadingView>, ILoadingViewController
{
    [Dependency] private partial SessionReports Reports { get; }

    public void SetupLoadProgress(ILoadProgress progress) => ViewInstance.SetupLoadProgress(progress);

    public void Explain(string textKey) => ViewInstance.Explain(textKey);

    public void DismissWithAnimation(Action? completion) => ViewInstance.DismissWithAnimation(() =>
    {
        DismissViewController(static left => left.Destroy());
        completion?.Invoke();
    });

    protected override void Present()
    {
        base.Present();
        Reports.StartLoading();
    }

    protected override void Dismiss()
    {
        Reports.EndLoading();
        base.Dismiss();
    }

    /// <summary>Ignores the back key: there is no screen to go back to.</summary>
    protected override void OnBackPressed()
    {
    }
}

/// <summary>Creates the screens that the game needs before the login.</summary>
[Service<IBasicViewControllerFactory>]
public sealed class BasicViewControllerFactory : IBasicViewControllerFactory
{
    public ILoadingViewController CreateLoadingViewController() => new LoadingViewController();
    public GenericPopupViewController CreateGenericPopupViewController() => new();
}
