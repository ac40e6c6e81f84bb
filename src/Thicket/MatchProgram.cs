using System.Runtime;
using Game.Match.Animals;
using Game.Match.Cheats;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Pools;
using Game.Platform.Assets;
using Game.Platform.Loading;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Cheats;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Startup;
using Game.Screens.Widgets;
using Thicket.Content;
using Thicket.Serve;

namespace Thicket;

/// <summary>The common base of all programs that take part in matches, whatever their role.</summary>
internal sealed partial class MatchProgram : IDisposable
{
    [Dependency] private partial QualityManager Quality { get; }
    [Dependency] private partial GameSettings Settings { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The colour of the sky on the loading screen, which is the first picture of the game.</summary>
    public static readonly Color Sky = Color.Parse("#43b9f0");

    private const string MatchProfileName = "match.profile";

    private readonly Runtime.Scope _scope;
    private readonly LoadProgressMap _progress = new();
    private MatchFactory? _matches;
    private bool _isMatchPrepared;

    /// <param name="isAlone">False for a match server inside another program.</param>
    /// <param name="setup">Settings of the runtime. By default, they only depend on whether there is a window.</param>
    public MatchProgram(bool isHeadless, RoleOptions options, RuntimeOptions? setup = null, bool isAlone = true)
    {
        setup ??= new RuntimeOptions { Headless = isHeadless, SkipsPresentation = isHeadless };
        if (isAlone)
            CompileAhead(setup.CacheFolder, isHeadless ? "server.profile" : "client.profile");

        GameContent.IncludeTypes();
        Runtime = new Runtime(setup);
        ErrorOutput.Follow(Runtime.Log);
        if (isAlone)
            ErrorOutput.Follow(Log.Process);

        _scope = Runtime.Enter();
        Runtime.Get<ServerDefines>().ServerPort = options.Port;
        if (options.Fallback > 0)
            (Runtime.Get<DebugOptionsCheats>().ForceFallback, Runtime.Get<DebugOptionsCheats>().FallbackLevel) = (true, options.Fallback);

        Runtime.Set(MatchTransport.Create());
        if (!isHeadless && Runtime.Get<ServerDefines>().CheatsEnabled)
            Runtime.Get<DebugConsoleAccess>();
    }

    /// <summary>The profile of the methods that matches compile. The build records it.</summary>
    public static string MatchProfile { get; } = Path.Combine(AppContext.BaseDirectory, MatchProfileName);

    public Runtime Runtime { get; }

    /// <summary>Created at first use, because the game's configuration takes a while to load.</summary>
    public MatchFactory Matches => _matches ??= CreateFactory(_progress);

    /// <summary>The layer above matches: the loading screen, short messages and lost connections.</summary>
    public SceneWireframe Wireframe => Runtime.Get<SceneWireframe>();

    /// <summary>Reads the texts of the player's language synchronously, for messages before there is a window.</summary>
    public void ReadTexts()
    {
        LocalizationManager.Initialize();
        var texts = Localization.SetPreferredLanguageAsync(PlayerPreferences.Language);
        while (!texts.IsCompleted)
            Runtime.Frame(0);
    }

    /// <summary>Shows the loading screen until the player stands in a match. Ends when the screen is visible.</summary>
    /// <remarks>Needs the window, because only the window knows the language of the player's system.</remarks>
    public async Task ShowLoading()
    {
        SoundsManager.Instance!.Setup(new ContentAssets());
        Quality.Setup();
        Settings.ApplyFrameRate();
        LocalizationManager.Initialize();
        await Localization.SetPreferredLanguageAsync(PlayerPreferences.Language);
        MatchCurtain.Lower(Wireframe, _progress);
        await GameTask.EndOfFrame();
        await GameTask.NextFrame();
    }

    /// <summary>Compiles the methods of matches on another thread while the first lobby fills.</summary>
    /// <remarks>An idle server skips this, so that its own profile does not overwrite one that was recorded in matches.</remarks>
    public void PrepareMatch()
    {
        if (_isMatchPrepared)
            return;

        _isMatchPrepared = true;
        var folder = Runtime.Options.CacheFolder;
        try
        {
            // The runtime writes to the profile that it reads, and other programs may copy it at the same time.
            if (File.Exists(MatchProfile))
            {
                var copy = Path.Combine(folder, $"{MatchProfileName}.{Environment.ProcessId}");
                File.Copy(MatchProfile, copy, overwrite: true);
                File.Move(copy, Path.Combine(folder, MatchProfileName), overwrite: true);
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The profile of an earlier run serves instead.
        }

        CompileAhead(folder, MatchProfileName);
    }

    /// <summary>Stores the profile of all methods that were compiled since <see cref="PrepareMatch"/> beside the program.</summary>
    public void KeepMatchProfile()
    {
        // Starting another profile writes the previous one to disk.
        CompileAhead(Runtime.Options.CacheFolder, "rest.profile");
        AtomicFile.Write(MatchProfile, file => file.Write(File.ReadAllBytes(Path.Combine(Runtime.Options.CacheFolder, MatchProfileName))));
    }

    public void Dispose()
    {
        _scope.Dispose();
        Runtime.Dispose();
    }

    /// <summary>Records the methods that are compiled from here on, and compiles those of an earlier run on another thread.</summary>
    private static void CompileAhead(string folder, string profile)
    {
        try
        {
            Directory.CreateDirectory(folder);
            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(profile);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Without a writable folder, each start is as slow as the first.
        }
    }

    /// <summary>Creates the factory for matches with all animals of the game.</summary>
    public static MatchFactory CreateFactory(LoadProgressMap progress)
    {
        var assets = new ContentAssets();
        var config = new GameConfig(assets);
        var matches = new MatchFactory(new SceneObjectFactory(assets, config), config) { Progress = progress };
        matches.Configure(LocalMetagame.Config);
        return matches;
    }
}
