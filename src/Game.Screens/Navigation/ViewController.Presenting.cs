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
            // The new screen will never show. Reporting it as gone releases the screens that wait for its end.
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

    /// <summary>Shows a screen as a part of this one. It closes together with this screen.</summary>
    public void AttachViewController(IViewController viewController)
    {
        try
        {
            Present((ViewController)viewController, isAnimated: true, InputBlock.None(), afterEnter: null);
        }
        finally
        {
            _attachedViewControllers.Add(viewController);
        }
    }

    public void DetachViewController(IViewController viewController, Action<IViewController>? afterExit)
    {
        if (_attachedViewControllers.Remove(viewController))
            Leave((ViewController)viewController, afterExit);
    }

    /// <summary>Removes the screen. Does nothing if it is gone already: the player may have closed it while the caller waited for an answer.</summary>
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
                Guard.Run(static part => part.DismissViewController(static left => left.Destroy()), controller);
        }
    }

    private void Present(ViewController child, bool isAnimated, InputBlock block, Action? afterEnter)
    {
        var view = child.View();
        Change(block, () =>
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
        child._closesLater = false;
        child._presentedViewController?.DismissViewController(left => Guard.Run(child.OnDismissChild, left));

        // Detaching a part does not close the screen that lies on top.
        _attachedViewControllers.Remove(child);
        var wasOnTop = _presentedViewController == child;
        if (wasOnTop && child.View() is { FillsScreen: true } && View() is var below && below.Exists())
            Crossing.To(below);

        if (wasOnTop)
            _presentedViewController = null;

        var block = InputBlock.OutsideMatches();
        if (!wasOnTop || !_triggerExitAnimation || _closesLater)
        {
            Change(block, () => Leave(child, left =>
            {
                block.Dispose();
                afterExit?.Invoke(left);
            }));
            CloseWaiting();
            return;
        }

        Show();
        _triggerExitAnimation = false;
        Change(block, () => Leave(child, left =>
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

    /// <summary>Runs a change of screens. If it throws, the input block ends, so that the player can still touch something.</summary>
    private static void Change(InputBlock block, Action change)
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

        // The callbacks may open the same screen again at once, which then has a new callback.
        var gone = child.WhenGone;
        child.WhenGone = null;
        try
        {
            afterExit?.Invoke(child);
        }
        finally
        {
            Guard.Raise(gone);
        }
    }
}
