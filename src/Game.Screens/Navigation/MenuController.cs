using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>The class behind a screen of the menus.</summary>
public abstract class MenuController<TView> : ViewControllerImplementation<TView> where TView : MenuView;

/// <summary>The class behind a screen of the menus that is about something.</summary>
public abstract class MenuController<TView, TModel> : MenuController<TView>, IAbout<TModel> where TView : MenuView
{
    /// <summary>What the screen was opened with.</summary>
    [Bind] public TModel Model { get; private set; } = default!;

    Type IAbout.ModelType => typeof(TModel);
    void IAbout.Take(object model) => Model = (TModel)model;
}

/// <summary>The class behind a popup. As long as one shows, none comes from outside.</summary>
public abstract partial class PopupController<TView> : ViewControllerImplementation<TView> where TView : PopupView
{
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    protected override void Present()
    {
        base.Present();
        Session.IsShowingPopup = true;
    }

    protected override void Dismiss()
    {
        Session.IsShowingPopup = false;
        base.Dismiss();
    }
}

/// <summary>The class behind a popup about something.</summary>
public abstract class PopupController<TView, TModel> : PopupController<TView>, IAbout<TModel> where TView : PopupView
{
    /// <summary>What the popup was opened with.</summary>
    [Bind] public TModel Model { get; private set; } = default!;

    Type IAbout.ModelType => typeof(TModel);
    void IAbout.Take(object model) => Model = (TModel)model;
}

/// <summary>A screen that is about something, which comes along when it is opened.</summary>
public interface IAbout
{
    Type ModelType { get; }
    void Take(object model);
}

/// <summary>The same, where the compiler has to know of what type that is.</summary>
public interface IAbout<TModel> : IAbout;
