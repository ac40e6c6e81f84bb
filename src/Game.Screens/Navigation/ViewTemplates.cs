using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Creates the views of screens from their templates.</summary>
internal static partial class ViewTemplates
{
    [Dependency] private static partial ViewMetrics Metrics { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Creates the view of a screen and binds it to the controller. It stays inactive until the screen is presented.</summary>
    public static T Create<T>(ViewController screen) where T : View
    {
        Metrics.SaveViewMetrics(typeof(T).Name);
        var name = ScreenAttribute.TemplateOf(screen.GetType());
        var template = Assets.Load<T>(name)
            ?? throw new InvalidOperationException($"There is no template \"{name}\" with a {typeof(T).Name}.");

        var made = template.SceneObject.Instantiate();
        made.SetActive(false);
        var view = made.GetComponent<T>()!;
        view.Controller = screen;
        Bindings.Connect(made, screen);
        return view;
    }
}
