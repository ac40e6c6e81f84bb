using System.Reflection;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens;

/// <summary>Opens screens from anywhere, on top of all others: in the menus as well as in a match.</summary>
public sealed partial class Screens : IDisposable
{
    private bool _isOver;

    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Ceremonies Ceremonies { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private bool HasRoom => Wireframe.CurrentViewController != null && Factory.HasRoom;

    /// <summary>Opens a screen, now or as soon as it may. Before there is a root screen, all others wait for it.</summary>
    /// <remarks>
    /// It lies on top of all others, unless it is a <see cref="PageAttribute">page</see> of the menus or a <see cref="CeremonyAttribute">ceremony</see>.
    /// Ceremonies do not open during a match. A menu screen without a model that is open already shows again, and all screens on top of it close.
    /// </remarks>
    /// <param name="model">The model that the screen shows.</param>
    /// <param name="setup">Prepares the screen before it shows.</param>
    /// <param name="isWanted">Asked again before a screen that had to wait is created.</param>
    /// <param name="on">The screen on whose root it opens. Only for screens that belong to one, and for the loading screen.</param>
    /// <returns>Completes once the screen is gone, with the screen, which holds the player's choice; with null if it never showed. Fails with a
    /// <see cref="RestartException"/> if the game restarts meanwhile.</returns>
    public Task<T?> Open<T>([Fits(typeof(IAbout<>))] object? model = null, Action<T>? setup = null, Func<bool>? isWanted = null, IViewController? on = null)
        where T : ViewController, new()
    {
        var opening = new Opening<T>(this, model, setup, isWanted, on);
        if (on == null && typeof(T).IsDefined(typeof(PageAttribute)) && Menus.Root is { } menus && !menus.OpensOnTop<T>())
            opening.GoTo(menus);
        else if (typeof(T).GetCustomAttribute<CeremonyAttribute>() is { } ceremony)
            opening.Play(ceremony.Scene).Forget();
        else if (!opening.Return())
            opening.Begin();

        return opening.End;
    }

    /// <summary>Asks a yes-or-no question on top of all other screens.</summary>
    /// <param name="heading">The key of a text, like all texts here, or a text that was put together.</param>
    /// <param name="title">Stands above the question, in larger letters.</param>
    /// <param name="setup">Sets further properties of the popup.</param>
    /// <param name="on">The screen that asks, if its root matters.</param>
    /// <returns>True if the player answers yes. Closing the question counts as no.</returns>
    public async Task<bool> Ask(
        string heading, string question, PopupButton yes, PopupButton no, string title = "", Action<GenericPopupViewController>? setup = null, IViewController? on = null)
    {
        var isWanted = false;
        await Tell(heading, question, yes with { Pressed = () => isWanted = true }, title, popup =>
        {
            popup.Left = no;
            setup?.Invoke(popup);
        }, on);
        return isWanted;
    }

    /// <summary>Shows a message, and completes when the player closes it. The parameters are those of <see cref="Ask"/>.</summary>
    public Task Tell(string heading, string text, PopupButton? button = null, string title = "", Action<GenericPopupViewController>? setup = null, IViewController? on = null) =>
        Open<GenericPopupViewController>(setup: popup =>
        {
            (popup.Heading, popup.DescriptionTitle, popup.Description) = (Localize(heading), Localize(title), Localize(text));
            popup.Right = button ?? "ok";
            setup?.Invoke(popup);
        }, on: on);

    public void Dispose() => _isOver = true;

    /// <summary>The opening of one screen, from the request until the screen is gone.</summary>
    private sealed class Opening<T>(Screens screens, object? model, Action<T>? setup, Func<bool>? isWanted, IViewController? on) where T : ViewController, new()
    {
        // Continuations run after all screens that close together have closed.
        private readonly TaskCompletionSource<T?> _end = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public Task<T?> End => _end.Task;

        public void Begin()
        {
            var waits = typeof(T).GetCustomAttribute<CanWaitAttribute>();
            if (waits == null && (on != null || screens.HasRoom))
                screens.Factory.CreateViewController(Create, static _ => { }, Show, null);
            else if (waits is { Once: true } && screens.Factory.IsScheduled(waits.Id))
                _end.SetResult(null);
            else
                screens.Factory.CreateViewControllerWhenPossible(waits?.Id, Create, static _ => { }, Show, IsWanted);
        }

        /// <summary>Goes back to the screen if it is open below others. Otherwise, two that lead to each other would pile up.</summary>
        public bool Return()
        {
            if (on != null || model != null || (screens.Wireframe.CurrentViewController as ViewController)?.ReturnTo<T>() is not { } open)
                return false;

            setup?.Invoke(open);
            _end.SetResult(null);
            return true;
        }

        public void GoTo(NavigationViewController menus)
        {
            if (!menus.Go<T>(Prepare))
                _end.SetResult(null);
        }

        public async Task Play(string scene)
        {
            // A slow server can answer when the player is in a match already. The ceremony would cover it.
            if (screens.Session.InGameplay)
            {
                _end.SetResult(null);
                return;
            }

            using var block = InputBlock.OutsideMatches();
            var leave = await screens.Ceremonies.Begin(scene);

            // The menus may be gone by now, and a ceremony whose scene could not be loaded does not begin.
            if (leave == null || screens.Session.InGameplay || screens.Wireframe.CurrentViewController == null || !IsWanted())
            {
                leave?.Invoke();
                _end.TrySetResult(null);
                return;
            }

            try
            {
                var screen = Create();
                screen.WhenGone += leave;

                // The screen that asks may have closed while the scene was loading, and its root as well.
                Show(screen, screens.Wireframe.CurrentViewController);
            }
            catch
            {
                leave();
                throw;
            }
        }

        private T Create()
        {
            try
            {
                return screens.Factory.Create<T>(model);
            }
            catch (Exception exception)
            {
                _end.TrySetException(exception);
                throw;
            }
        }

        private void Show(T screen) => Show(screen, (on as ViewController)?.Root ?? on ?? screens.Wireframe.CurrentViewController!);

        private void Show(T screen, IViewController root)
        {
            try
            {
                Prepare(screen);
                screen.Opener = on as ViewController;
                root.GetTopMostViewController().PresentViewController(screen, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
            }
            catch (Exception exception)
            {
                _end.TrySetException(exception);

                // It may lie on the others already, and would hide all that open later.
                Guard.Run(() => screen.DismissViewController(afterExit: null));
                Guard.Run(screen.Destroy);
                throw;
            }
        }

        private void Prepare(T screen)
        {
            screen.WhenGone += () =>
            {
                // The game restarts: the account and its services are gone, and the caller must not go on with them.
                if (screens._isOver)
                    _end.TrySetException(new RestartException());
                else
                    _end.TrySetResult(screen);
            };
            setup?.Invoke(screen);
        }

        private bool IsWanted()
        {
            if (isWanted == null || isWanted())
                return true;

            _end.SetResult(null);
            return false;
        }
    }
}
