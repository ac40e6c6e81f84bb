using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Makes the views of screens out of their templates.</summary>
internal static partial class ViewTemplates
{
    [Dependency] private static partial ViewMetrics Metrics { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Makes the view of a screen, which gives it its values. It stays switched off until the screen is presented.</summary>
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
