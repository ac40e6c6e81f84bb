using System.Reflection;
using Engine.Ui;
using Game.Account;
using Game.Account.Configuration;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Clock;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Navigation;

/// <summary>Opens screens on their own, with the sample data that their classes provide.</summary>
public static class SampleScreens
{
    private static readonly MethodInfo SetService = typeof(Runtime).GetMethod(nameof(Runtime.Set))!;

    /// <summary>Opens the screen of a template. Returns false when the template has no class or is broken.</summary>
    public static bool Open(string template)
    {
        var screens = Classes.With<ScreenAttribute>().Where(screen => screen.Template == template && typeof(ViewController).IsAssignableFrom(screen.Class)).ToArray();
        if (screens.Length == 0 || !Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(template).Exists())
            return false;

        Open(screens[0].Class, screens[0].Create, []);
        return true;
    }

    /// <summary>Opens a screen.</summary>
    /// <param name="given">Models and services that replace the samples of the same types, and further services.</param>
    public static T Open<T>(params IReadOnlyList<object> given) where T : ViewController, new() => (T)Open(typeof(T), static () => new T(), given);

    /// <summary>Opens a screen whose class is known only at run time.</summary>
    public static ViewController Open(Type screen) => Open(screen, () => Activator.CreateInstance(screen)!, []);

    private static ViewController Open(Type type, Func<object> create, IReadOnlyList<object> given)
    {
        if (type.GetCustomAttribute<CeremonyAttribute>() is { } ceremony)
        {
            foreach (var root in Runtime.Current.Get<AssetDatabase>().Load<SceneContent>(ceremony.Scene)!.Roots)
                root.Instantiate();
        }

        var samples = Samples(type, given).ToArray();
        var screen = (ViewController)create();
        if (screen is IAbout about)
        {
            about.Take(samples.FirstOrDefault(about.ModelType.IsInstanceOfType)
                ?? throw new InvalidOperationException($"{type.Name} needs a [Sample] method that gives a {about.ModelType.Name}."));
        }

        foreach (var setup in samples.OfType<Delegate>())
            setup.DynamicInvoke(screen);

        Show(screen);
        return screen;
    }

    /// <summary>Shows a screen that the caller has created.</summary>
    public static void Show(ViewController screen)
    {
        if (screen.GetType().IsDefined(typeof(MenuScreenAttribute)))
            PresentInMenus(screen);
        else
            screen.PresentAlone();
    }

    /// <summary>Shows a screen with the status bar over it.</summary>
    private static void PresentInMenus(ViewController screen)
    {
        if (Runtime.Current.Find<MetagameCacheCollection>() == null)
            LogIn();

        var menus = new NavigationViewController();
        menus.PresentAlone();
        if (screen.GetType().IsDefined(typeof(PageAttribute)))
            menus.Go(screen);
        else
            menus.PresentViewController(screen, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
    }

    /// <summary>The given samples, and those of the screen's sample methods for all other types. They also replace the services of their types.</summary>
    private static IEnumerable<object> Samples(Type screen, IReadOnlyList<object> given)
    {
        var methods = screen.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(SampleAttribute)))
            .ToLookup(static method => method.GetParameters().Length > 0);
        var left = given.ToList();
        var player = Runtime.Current.Find<ISamplePlayer>();
        if (left.RemoveAll(static one => one is PlayerAccount) == 0 && (methods[true].Any() || player != null))
        {
            var account = LogIn();
            methods[true].SingleOrDefault()?.CreateDelegate<Action<PlayerAccount>>()(account);
            player?.Furnish(account);
        }

        foreach (var method in methods[false])
        {
            var sample = left.Find(method.ReturnType.IsInstanceOfType);
            if (sample != null)
                left.Remove(sample);

            yield return Serve(method.ReturnType, sample ?? method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, null, null)!);
        }

        foreach (var service in left)
            yield return Serve(service.GetType(), service);
    }

    /// <summary>Logs in a player with an empty account, whom all screens show from now on.</summary>
    public static PlayerAccount LogIn()
    {
        var runtime = Runtime.Current;
        if (runtime.Find<MetagameCacheCollection>() is { } present)
        {
            foreach (var section in present.Account.Sections)
                section.Read(ByteString.Empty);

            present.Fill(new AuthenticatePlayerAnswer(), isFirst: true);
            return present.Account;
        }

        var (clock, config) = (new SafeClock(), LocalMetagameConfigClient.GetLocalGameConfig());
        var caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(config, clock.Now())), clock);
        var characters = runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!;
        characters.Setup([.. config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
        runtime.Set(characters);
        caches.Serve();
        runtime.Set<IMetagameClient>(runtime.Get<SampleServer>());
        ListensAttribute.MakeAll();
        return caches.Account;
    }

    private static object Serve(Type type, object sample)
    {
        if (type.IsClass || type.IsInterface)
            SetService.MakeGenericMethod(type).Invoke(Runtime.Current, [sample]);

        return sample;
    }
}
