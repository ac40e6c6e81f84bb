using Game.Platform.Logs;

namespace Game.Screens.Navigation;

public abstract partial class ViewController
{
    public void PresentViewController(IViewController viewController, bool triggerExitAnimation, bool triggerPresentAnimation, Action? afterEnter)
    {
        var child = (ViewController)viewController;
        if (_presentedViewController == child)
            LogUtils.LogError($"VC[{this}]: Trying to present same VC[{child}]");

        if (_presentedViewController != null)
        {
            // What never shows must not hold others back.
            if (_presentedViewController != child)
                child.TellGone();

            return;
        }

        _triggerExitAnimation = triggerExitAnimation;
        var block = InputBlock.OutsideMatches();
        _presentedViewController = child;
        if (triggerExitAnimation && View() is { IsAnimated: true } view && view.Exists())
            Hide();

        Present(child, triggerPresentAnimation, block, afterEnter);
    }

    /// <summary>Shows a screen as a part of this one; it goes when this one does.</summary>
    public void AttachViewController(IViewController viewController)
    {
        Present((ViewController)viewController, isAnimated: true, InputBlock.None(), afterEnter: null);
        _attachedViewControllers.Add(viewController);
    }

    public void DetachViewController(IViewController viewController, Action<IViewController>? afterExit)
    {
        if (_attachedViewControllers.Remove(viewController))
            Leave((ViewController)viewController, afterExit);
    }

    /// <summary>Takes the screen away. One that has gone stays gone: who waited for an answer may come to close what the player has closed meanwhile.</summary>
    public void DismissViewController(Action<IViewController>? afterExit)
    {
        if (IsPresent)
            (_parentViewController ?? this).Dismiss(this, afterExit);
    }

    public void DismissAttachedControllers()
    {
        var attached = _attachedViewControllers.ToArray();
        _attachedViewControllers.Clear();
        foreach (var controller in attached)
        {
            if (controller.ViewSceneObject.Exists())
                controller.DismissViewController(static left => left.Destroy());
        }
    }

    private void Present(ViewController child, bool isAnimated, InputBlock block, Action? afterEnter)
    {
        var view = child.View();
        Guard(block, () =>
        {
            AfterExitImplementation();
            if (view.Exists())
                view.AddAsSubview(View());

            child._parentViewController = this;
            child.PresentImplementation();
            if (view.Exists() && view.FillsScreen)
                Crossing.To(view);
        });
        void Entered()
        {
            child.AfterEnterImplementation();
            afterEnter?.Invoke();
        }

        if (isAnimated && view.Exists() && view.IsAnimated)
        {
            view.Wait(view.DoEnterAnimation(), block, Entered);
            return;
        }

        block.Dispose();
        Entered();
    }

    private void Dismiss(ViewController child, Action<IViewController>? afterExit)
    {
        child._presentedViewController?.DismissViewController(child.OnDismissChild);

        // A part that goes leaves whatever lies on top where it is.
        _attachedViewControllers.Remove(child);
        var wasOnTop = _presentedViewController == child;
        if (wasOnTop && child.View() is { FillsScreen: true } && View() is var below && below.Exists())
            Crossing.To(below);

        if (wasOnTop)
            _presentedViewController = null;

        var block = InputBlock.OutsideMatches();
        if (!wasOnTop || !_triggerExitAnimation)
        {
            Guard(block, () => Leave(child, left =>
            {
                block.Dispose();
                afterExit?.Invoke(left);
            }));
            return;
        }

        Show();
        _triggerExitAnimation = false;
        Guard(block, () => Leave(child, left =>
        {
            var view = View();
            if (view.Exists() && view.IsAnimated)
                view.Wait(view.DoEnterAnimation(), block, AfterEnterImplementation);
            else
            {
                AfterEnterImplementation();
                block.Dispose();
            }

            afterExit?.Invoke(left);
        }));
    }

    /// <summary>A screen that fails on its way must not leave players who can touch nothing any more.</summary>
    private static void Guard(InputBlock block, Action change)
    {
        try
        {
            change();
        }
        catch
        {
            block.Dispose();
            throw;
        }
    }

    private static void Leave(ViewController child, Action<IViewController>? afterExit)
    {
        child.DismissImplementation();
        child._parentViewController = null;
        var view = child.View();
        if (view.Exists())
            view.AddAsSubview(null);

        child.AfterExitImplementation();

        // The same screen may be opened again at once, and then it is another one who waits for its end.
        var gone = child.WhenGone;
        child.WhenGone = null;
        afterExit?.Invoke(child);
        gone?.Invoke();
    }
}
