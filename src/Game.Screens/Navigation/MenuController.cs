using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>Base class of the menus' screens.</summary>
public abstract class MenuController<TView> : ViewControllerImplementation<TView> where TView : MenuView;

/// <summary>Base class of menu screens that show a model, such as an animal or an offer.</summary>
public abstract class MenuController<TView, TModel> : MenuController<TView>, IAbout<TModel> where TView : MenuView
{
    /// <summary>The model that the screen was opened with.</summary>
    [Bind] public TModel Model { get; private set; } = default!;

    Type IAbout.ModelType => typeof(TModel);
    void IAbout.Take(object model) => Model = (TModel)model;
}

/// <summary>Base class of popups. Popups of live-ops wait while one shows.</summary>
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

/// <summary>Base class of popups that show a model.</summary>
public abstract class PopupController<TView, TModel> : PopupController<TView>, IAbout<TModel> where TView : PopupView
{
    /// <summary>The model that the popup was opened with.</summary>
    [Bind] public TModel Model { get; private set; } = default!;

    Type IAbout.ModelType => typeof(TModel);
    void IAbout.Take(object model) => Model = (TModel)model;
}

/// <summary>A screen that needs a model, which the caller passes as it opens the screen.</summary>
public interface IAbout
{
    Type ModelType { get; }
    void Take(object model);
}

/// <summary>Lets the compiler check the type of the model.</summary>
public interface IAbout<TModel> : IAbout;
