using System.Reflection;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Opens screens on their own, with the sample data that their classes bring along.</summary>
public static class SampleScreens
{
    private static readonly MethodInfo SetService = typeof(Runtime).GetMethod(nameof(Runtime.Set))!;

    /// <summary>Opens the screen of a template; false when no class stands behind it, or the template is broken.</summary>
    public static bool Open(string template)
    {
        var screens = Classes.With<ScreenAttribute>().Where(screen => screen.Template == template && typeof(ViewController).IsAssignableFrom(screen.Class)).ToArray();
        if (screens.Length == 0 || !Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(template).Exists())
            return false;

        var samples = Samples(screens[0].Class).ToArray();
        var screen = (ViewController)screens[0].Create();
        if (screen is IAbout about)
        {
            about.Take(samples.FirstOrDefault(about.ModelType.IsInstanceOfType)
                ?? throw new InvalidOperationException($"{screen.GetType().Name} needs a [Sample] method that gives a {about.ModelType.Name}."));
        }

        foreach (var setup in samples.OfType<Delegate>())
            setup.DynamicInvoke(screen);

        screen.PresentAlone();
        return true;
    }

    /// <summary>What the sample methods give also takes the place of the services of those types.</summary>
    private static IEnumerable<object> Samples(Type screen)
    {
        foreach (var method in screen.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        {
            if (!method.IsDefined(typeof(SampleAttribute)))
                continue;

            var sample = method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, null, null)!;
            if (method.ReturnType.IsClass || method.ReturnType.IsInterface)
                SetService.MakeGenericMethod(method.ReturnType).Invoke(Runtime.Current, [sample]);

            yield return sample;
        }
    }
}
