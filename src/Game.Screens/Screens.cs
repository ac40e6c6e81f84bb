using System.Reflection;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens;

/// <summary>Opens screens from anywhere, on top of whatever the player sees: in the menus as in a match.</summary>
public sealed partial class Screens : IDisposable
{
    private bool _isOver;

    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Ceremonies Ceremonies { get; }

    private bool HasRoom => Wireframe.CurrentViewController != null && Factory.HasRoom;

    /// <summary>Opens a screen, now or as soon as it may. Before there is a first screen, all others wait for it.</summary>
    /// <remarks>It lies on top of all others, unless it is a <see cref="PageAttribute">page</see> of the menus or a <see cref="CeremonyAttribute">ceremony</see>.</remarks>
    /// <param name="model">What the screen is about.</param>
    /// <param name="setup">Fills the screen in before it shows.</param>
    /// <param name="isWanted">Asked again before a screen that had to wait is made.</param>
    /// <param name="on">The screen on which it lies, with everything on that; for those that belong to one, and for the loading screen.</param>
    /// <returns>Ends once the screen is gone, with the screen, which knows what the player chose; with none if it never showed. Is cancelled when the game is restarted meanwhile.</returns>
    public Task<T?> Open<T>([Fits(typeof(IAbout<>))] object? model = null, Action<T>? setup = null, Func<bool>? isWanted = null, IViewController? on = null)
        where T : ViewController, new()
    {
        var opening = new Opening<T>(this, model, setup, isWanted, (on as ViewController)?.Root ?? on);
        if (on == null && typeof(T).IsDefined(typeof(PageAttribute)) && Menus.Root is { } menus)
            opening.GoTo(menus);
        else if (typeof(T).GetCustomAttribute<CeremonyAttribute>() is { } ceremony)
            opening.Play(ceremony.Scene).Forget();
        else
            opening.Begin();

        return opening.End;
    }

    /// <summary>Asks what can be answered with yes or no, on top of whatever the player sees.</summary>
    /// <param name="heading">A key, like all texts here, or a text that was put together.</param>
    /// <param name="title">Stands above the question, in larger letters.</param>
    /// <param name="setup">Fills in what few questions need.</param>
    /// <param name="on">The screen that asks, where others have to wait.</param>
    /// <returns>Whether the player wants it. Who just closes the question does not.</returns>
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

    /// <summary>Tells the player something, and ends when he has read it. The parameters are those of <see cref="Ask"/>.</summary>
    public Task Tell(string heading, string text, PopupButton? button = null, string title = "", Action<GenericPopupViewController>? setup = null, IViewController? on = null) =>
        Open<GenericPopupViewController>(setup: popup =>
        {
            (popup.Heading, popup.DescriptionTitle, popup.Description) = (Localize(heading), Localize(title), Localize(text));
            popup.Right = button ?? "ok";
            setup?.Invoke(popup);
        }, on: on);

    public void Dispose() => _isOver = true;

    /// <summary>One screen on its way, from the wish to its end.</summary>
    private sealed class Opening<T>(Screens screens, object? model, Action<T>? setup, Func<bool>? isWanted, IViewController? on) where T : ViewController, new()
    {
        // Whoever waits goes on when everything that closes together has closed.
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

        public void GoTo(NavigationViewController menus)
        {
            if (!menus.Go<T>(Prepare))
                _end.SetResult(null);
        }

        public async Task Play(string scene)
        {
            using var block = InputBlock.OutsideMatches();
            var leave = await screens.Ceremonies.Begin(scene);

            // The menus may have gone meanwhile; without its scene it does not begin.
            if (leave == null || screens.Wireframe.CurrentViewController == null || !IsWanted())
            {
                leave?.Invoke();
                _end.TrySetResult(null);
                return;
            }

            try
            {
                var screen = Create();
                screen.WhenGone += leave;
                Show(screen);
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

        private void Show(T screen)
        {
            try
            {
                Prepare(screen);
                (on ?? screens.Wireframe.CurrentViewController!).GetTopMostViewController()
                    .PresentViewController(screen, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
            }
            catch (Exception exception)
            {
                _end.TrySetException(exception);
                screen.Destroy();
                throw;
            }
        }

        private void Prepare(T screen)
        {
            screen.WhenGone += () =>
            {
                // The account and its services have ended, so that nobody could go on.
                if (screens._isOver)
                    _end.TrySetCanceled();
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
