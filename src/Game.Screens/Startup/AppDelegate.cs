using System.Globalization;
using Game.LiveOps.Inbox;
using Game.Metagame;
using Game.Platform.Assets;
using Game.Platform.Cheats;
using Game.Platform.Clock;
using Game.Platform.Dialogs;
using Game.Platform.Loading;
using Game.Platform.Preferences;
using Game.Platform.Profiling;
using Game.Platform.Publisher;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>The running program: prepares the engine's services, and then runs the game. A restart of the game keeps the program.</summary>
public sealed partial class AppDelegate : IAppDelegate, IDisposable
{
    /// <summary>Seconds to wait for the remote settings. After that the game starts with those of the last time.</summary>
    private const double LongestWaitForSettings = 1.5;

    private object[] _ownServices = [];
    private SceneObject? _splash;
    private GameInitializer? _run;
    private Task? _restart;
    private FaultReports? _faults;
    private Action? _prepare;
    private double _start;

    [Dependency] private partial QualityManager Quality { get; }
    [Dependency] private partial GameSettings Settings { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial BenchmarkController Benchmark { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public UnlockMode UnlockMode { get; set; }

    /// <summary>Whether the first screen is visible.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Whether the loading screen covers all others.</summary>
    public bool IsCovered => Wireframe.CurrentLoadingViewController != null;

    /// <summary>Starts the game. The platform's services must be set before.</summary>
    /// <param name="prepare">Sets further services, for which the first frame does not wait.</param>
    public static AppDelegate Begin(Action? prepare = null)
    {
        var app = new AppDelegate { _prepare = prepare };
        Runtime.Current.Set<IAppDelegate>(app);
        var host = new SceneObject(nameof(AppDelegate));
        host.KeepAcrossScenes();
        host.AddComponent<Witness>().App = app;
        return app;
    }

    /// <summary>Restarts the game. Does nothing while it is already restarting.</summary>
    [Answers]
    public void RestartGame()
    {
        if (_restart is { IsCompleted: false })
            return;

        _restart = Restart();
        _restart.Forget();
    }

    public void Dispose()
    {
        _run?.Dispose();
        _faults?.Dispose();
    }

    private async Task Boot()
    {
        _start = Runtime.Current.Time.RealNow;
        Runtime.Current.MemoryRanLow += () => Analytics.Send(new LowMemory(Quality.Level, Runtime.Current.IsFocused, Runtime.Current.Scenes.Active.Name));
        ShowSplash();
        await GameTask.NextFrame();
        _prepare?.Invoke();
        SoundsManager.Instance!.Setup(new ContentAssets());
        Quality.Setup();
        Settings.ApplyFrameRate();
        LocalizationManager.Initialize();
        await Localization.SetPreferredLanguageAsync(PlayerPreferences.Language);
        var (hasSettings, since) = (false, Runtime.Current.Time.UnscaledNow);
        RemoteConfig.DownloadFinished += () => hasSettings = true;
        RemoteConfig.DownloadFailed += () => hasSettings = true;
        ABTest.Initialize();
        StartPublisher().Forget();
        await GameTask.Until(() => hasSettings || Runtime.Current.Time.UnscaledNow - since > LongestWaitForSettings);
        Benchmark.StartMerrow();
        _ownServices = [.. Runtime.Current.Services];
        await Run(isFirst: true);
        ObservabilityToolsWrapper.FinishInitialization();
    }

    /// <summary>Shows a copy of the loading screen's view, until a run of the game has its own.</summary>
    private void ShowSplash()
    {
        _splash = Assets.Load<LoadingView>()!.SceneObject.Instantiate();
        _splash.KeepAcrossScenes();
    }

    private void HideSplash()
    {
        if (_splash.Exists())
            _splash.Destroy();
    }

    private async Task StartPublisher()
    {
        try
        {
            await Publisher.Init();
        }
        catch (PublisherException)
        {
            // The login reports the error to the player and tries again.
        }

        RemoteConfig.Initialize();
        await GameTask.Until(() => Publisher.Initialized);
        ObservabilityToolsWrapper.Initialize(() => _faults = new FaultReports());
    }

    private async Task Run(bool isFirst)
    {
        var run = _run = new GameInitializer();
        var start = run.Start(new LoadProgressMap());
        HideSplash();
        try
        {
            if (await start.OrCanceled())
                return;
        }
        catch (RestartException)
        {
            return;
        }
        catch (Exception failure)
        {
            // Without this message the player would see the loading screen for ever.
            Log.Exception(failure);
            NativePopups.ShowMessage(Localize("error"), Localize("start_failed"), Localize("retry"), _ => RestartGame());
            return;
        }

        IsReady = true;
        Analytics.Send(new LoadingTime(isFirst, run.IsOnboarding, (Runtime.Current.Time.RealNow - _start).ToString("N2", CultureInfo.InvariantCulture)));
    }

    private async Task Restart()
    {
        _start = Runtime.Current.Time.RealNow;
        ObservabilityToolsWrapper.Log("AppDelegate RestartGame");
        ShowSplash();

        // Ends callers that wait for a screen. They would take the restart for the player closing it.
        Runtime.Current.Find<Screens>()?.Dispose();
        _run?.Leave();
        if (Runtime.Current.Find<MatchEntry>() is { } match)
            await match.End();

        EndRun();
        await GameTask.NextFrame();
        var scenes = Runtime.Current.Scenes;
        while (scenes.All.Count > 1)
            await scenes.Unload(scenes.All[^1]);

        // Code that has waited for the end of a screen still reads the account in the frame after it.
        await GameTask.NextFrame();
        Runtime.Current.Remove(IsOfRun);
        Assets.ClearCache();
        if (PlayerPreferences.RestartGameDelay is > 0 and var seconds)
            await GameTask.Delay(seconds, Engine.Clock.Unscaled);

        Run(isFirst: false).Forget();
    }

    private void EndRun()
    {
        IsReady = false;
        _run?.Dispose();
        _run = null;
        Runtime.Current.Find<MetagameCacheCollection>()?.Dispose();
        Runtime.Current.End(IsOfRun);
    }

    /// <summary>Whether a service knows the account. It ends with the run, so that the next player sees none of its data.</summary>
    private bool IsOfRun(object service) => service != this && !_ownServices.Contains(service) && service is not DataAsset
        && (service is SafeClock or IMailbox || service.GetType().Assembly == typeof(AppDelegate).Assembly || service.GetType().Assembly == typeof(MetagameCacheCollection).Assembly);

    /// <summary>Passes the application's events on.</summary>
    private sealed class Witness : Behaviour
    {
        public AppDelegate App { get; set; } = null!;

        protected override void Start() => App.Boot().Forget();

        protected override void OnApplicationPause(bool paused)
        {
            ObservabilityToolsWrapper.Log($"AppDelegate OnApplicationPause: {paused}");
            App._run?.OnApplicationPause(paused);
        }

        protected override void OnApplicationFocus(bool focused) => ObservabilityToolsWrapper.Log($"AppDelegate OnApplicationFocus: {focused}");

        protected override void OnApplicationQuit()
        {
            ObservabilityToolsWrapper.Log("AppDelegate OnApplicationQuit");
            App._run?.OnApplicationQuit();
            App.Publisher.Leave();
            ObservabilityToolsWrapper.Quit();
        }
    }

    [AnalyticsEvent("LowMemory")]
    private sealed record LowMemory(int Quality, bool IsForeground, string Scene);

    [AnalyticsEvent("LoadingTime")]
    private sealed record LoadingTime(bool IsStartup, bool IsTutorial, string Time);
}
