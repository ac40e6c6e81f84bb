using System.IO.Enumeration;
using System.Numerics;
using Engine.Animation;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Hosting;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Screens.Characters;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.SagaMaps;
using Game.Screens.Widgets;
using Thicket.Content;

namespace Thicket.Views;

/// <summary>
/// Shows one piece of content in a window, or writes pictures of one or many. Writing many in one run is much faster than a run for each.
/// </summary>
internal static partial class ViewContent
{
    /// <summary>The exit code of a view that must restart because its content has changed.</summary>
    private const int RestartExitCode = -1;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial QualityManager Quality { get; }

    public static int Run(string[] arguments)
    {
        var names = arguments.TakeWhile(static argument => !argument.StartsWith("--", StringComparison.Ordinal)).ToArray();
        if (names.Length == 0)
            return Usage.Complain();

        var (language, file, sound) = ((string?)null, (string?)null, (string?)null);
        var window = new WindowOptions { Title = names[0] };
        var (quality, seconds) = (GraphicsQuality.High, 1);
        var rest = arguments.AsSpan(names.Length);
        for (; rest is [var option, var value, ..]; rest = rest[2..])
        {
            if (option == "--language")
                language = value;
            else if (option == "--shot")
                file = value;
            else if (option == "--sound")
                sound = value;
            else if (option == "--after" && int.TryParse(value, out seconds))
                continue;
            else if (option == "--quality" && Enum.TryParse(value, ignoreCase: true, out quality))
                continue;
            else if (option == "--size" && value.Split('x') is [var width, var height] && int.TryParse(width, out var x) && int.TryParse(height, out var y))
                window = window with { Width = x, Height = y };
            else
                return Usage.Complain($"{option} {value}");
        }

        if (!rest.IsEmpty)
            return Usage.Complain(rest[0]);
        if (file == null && (names.Length > 1 || names[0].Contains('*', StringComparison.Ordinal)))
            return Usage.Complain(names.Length > 1 ? names[1] : names[0]);

        GameContent.IncludeTypes();
        ErrorOutput.Follow(Log.Process);
        if (names is [var only] && !only.Contains('*', StringComparison.Ordinal))
        {
            int ended;
            while ((ended = Run(only, language, window, quality, seconds, file, sound)) == RestartExitCode)
                Console.WriteLine("Something has changed, and the match begins anew.");

            return ended;
        }

        var folder = Directory.CreateDirectory(file!).FullName;
        var result = 0;
        foreach (var name in names.SelectMany(FindAll))
        {
            Console.Error.WriteLine(name);
            try
            {
                result |= Run(name, language, window, quality, seconds, Path.Combine(folder, $"{name}.png"), sound: null);
            }
            catch (Exception exception) when ((EndReason.Of(exception) ?? (exception as InvalidOperationException)?.Message) is { } reason)
            {
                Console.Error.WriteLine(reason);
                result = 1;
            }
        }

        return result;
    }

    private static int Run(string asked, string? language, WindowOptions window, GraphicsQuality quality, int seconds, string? file, string? sound)
    {
        var options = new RuntimeOptions { Headless = false, RealClock = new SkippingClock() };
        if (AccountVisit.IsMeant(asked))
            return Run(options, asked, language, window, quality, seconds, file, sound);

        // Uses a temporary folder, because samples change stored data and must not depend on the player's.
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            return Run(options with { PersistentFolder = folder.FullName }, asked, language, window, quality, seconds, file, sound);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static int Run(RuntimeOptions options, string asked, string? language, WindowOptions window, GraphicsQuality quality, int seconds, string? file, string? sound)
    {
        using var runtime = new Runtime(options);
        ErrorOutput.Follow(runtime.Log);
        using var scope = runtime.Enter();
        using var host = new DesktopHost(runtime, window with { Offscreen = file != null || sound != null });
        ShownLanguage.Start(language);
        if (sound != null)
            SoundsManager.Instance!.Setup(new ContentAssets());

        // If a file has mistakes, the error has been logged, and the name was not the problem.
        var time = new ViewTime(runtime.Log);
        runtime.Set(time);
        var name = FindName(Assets.Main, asked);
        // Sets the quality first, because content may have parts that only some levels show.
        var settings = runtime.Get<RenderSystem>().Settings;
        Quality.ApplyQualityLevel((int)(file == null ? settings.Quality : quality), save: false, initialization: true);

        if (!ArenaVisit.Show(name) && !ShownContent.Show(() => Show(name)))
        {
            if (!time.HasFailed)
                Console.Error.WriteLine(Assets.Main.Contains(name)
                    ? $"\"{asked}\" has no view of its own. Look at what uses it, such as a screen or a match."
                    : $"There is nothing to show of the name \"{asked}\". Names are those of the files below content/, such as Lion, Arena or Explosion.");

            return 1;
        }

        if (sound != null)
        {
            runtime.Set<IRenderDevice>(new NullRenderDevice());
            SoundRecording.Write(sound);
            return 0;
        }

        if (file == null)
        {
            TakePictures();
            host.Run();
            return runtime.Scenes.FindFirst<ShownContent>() is { WantsNewStart: true } ? RestartExitCode : time.HasFailed ? 1 : 0;
        }

        settings.Quality = quality;
        if (runtime.Scenes.FindFirst<IPictured>() is { } pictured)
        {
            pictured.Save(host.Device, file);
            return 0;
        }

        // Waits for models that other threads are creating.
        while (Assets.IsMaking)
            Thread.Sleep(1);

        // Advances by some seconds, so that animations reach their final position, and draws only the last frame. Time counts only once all
        // parts are loaded, because other threads do not follow this clock.
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        for (var left = 60 * seconds; left > 0; left -= IsWhole() ? 1 : 0)
            runtime.Frame(1 / 60.0);

        runtime.Set<IRenderDevice>(host.Device);
        TakePictures();
        runtime.Frame(1 / 60.0);

        Screenshot.Save(host.Device, file);
        foreach (var problem in LayoutReview.Run())
            Console.Error.WriteLine(problem);

        return 0;
    }

    private static bool IsWhole()
    {
        var scenes = Runtime.Current.Scenes;
        return Runtime.Current.Get<IGlyphs>() is not FontGlyphs { IsSearching: true } && scenes.FindFirst<PageFile>() is not { IsComplete: false } && scenes.FindFirst<CharSelector>() is not { IsComplete: false } && scenes.FindFirst<LandView>() is not ({ IsWhole: false } or SagaMapLand { IsComplete: false });
    }

    /// <summary>Redraws the pictures of arenas and models, which are missing if they appeared in a frame that was not drawn.</summary>
    private static void TakePictures()
    {
        var scenes = Runtime.Current.Scenes;
        if (ArenaRoot.Current.Exists())
            ArenaRoot.Current.Picture.DestroyNow();
        foreach (var map in scenes.FindAll<MiniMapViewController>())
            map.ShowPicture();
        foreach (var image in scenes.FindAll<Image>())
            image.SetMeshDirty();
    }

    /// <summary>Returns the names of all screens that match a pattern such as "*Popup*". Without a pattern, returns the name itself.</summary>
    private static IReadOnlyList<string> FindAll(string asked)
    {
        if (!asked.Contains('*', StringComparison.Ordinal))
            return [asked];

        return [.. Classes.With<ScreenAttribute>().Select(static screen => screen.Template).Distinct().Order(StringComparer.Ordinal).Where(name => FileSystemName.MatchesSimpleExpression(asked, name))];
    }

    /// <summary>Finds the exact name of content. Upper and lower case only matter where two names differ in nothing else.</summary>
    private static string FindName(Bundle content, string asked) =>
        content.Contains(asked) ? asked : content.AssetNames.FirstOrDefault(known => known.Equals(asked, StringComparison.OrdinalIgnoreCase)) ?? asked;

    private static bool Show(string name) => AskViews(name, isFallback: false) || ShowModel(name) || ShowClip(name) || ShowScreen(name) || AskViews(name, isFallback: true);

    private static bool AskViews(string name, bool isFallback) => Classes.With<ViewAttribute>().Any(view => view.IsFallback == isFallback && view.Show(name));

    private static bool ShowScreen(string name)
    {
        if (SampleScreens.Open(name))
            return true;

        if (Assets.Load<SceneObject>(name) is not { } template || !template.GetComponentInChildren<Canvas>(includeInactive: true).Exists())
            return false;

        template.Instantiate();
        return true;
    }

    private static bool ShowModel(string name)
    {
        if (Assets.Load<Model>(name) is not { } model)
            return false;

        var shown = model.Create();
        shown.AddComponent<Turntable>();
        if (model.Bones.Count > 0)
            shown.AddComponent<Animator>().Controller = AnimalMoves.Of(model);

        Present(model.Mesh.Bounds);
        return true;
    }

    private static bool ShowClip(string name)
    {
        if (ClipParade.Show(name) is not { } space)
            return false;

        Present(space);
        return true;
    }

    /// <summary>Adds a ground, and a camera that shows these bounds.</summary>
    internal static void Present(Bounds bounds)
    {
        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(80, 80);
        ground.SharedMaterials = [new Material("Ground")];
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.FieldOfView = 30;
        camera.Transform.Rotation = Rotation.FromEuler(24, 0, 0);
        camera.Transform.Position = bounds.Center - camera.Transform.Forward * (bounds.Extents.Length() * 4.2f);
    }
}
