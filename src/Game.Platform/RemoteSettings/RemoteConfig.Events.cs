namespace Game.Platform.RemoteSettings;

public sealed partial class RemoteConfig
{
    public static event Action DownloadStarted
    {
        add => Events.DownloadStarted += value;
        remove => Events.DownloadStarted -= value;
    }

    public static event Action DownloadFinished
    {
        add => Events.DownloadFinished += value;
        remove => Events.DownloadFinished -= value;
    }

    public static event Action DownloadFailed
    {
        add => Events.DownloadFailed += value;
        remove => Events.DownloadFailed -= value;
    }

    /// <summary>Raised when the document has changed. Sections that were read before are outdated.</summary>
    public static event Action Changed
    {
        add => Events.Changed += value;
        remove => Events.Changed -= value;
    }

    public static event Action ConfigUnchanged
    {
        add => Events.ConfigUnchanged += value;
        remove => Events.ConfigUnchanged -= value;
    }

    public static event Action InitializeStarted
    {
        add => Events.InitializeStarted += value;
        remove => Events.InitializeStarted -= value;
    }

    public static event Action InitializeFinished
    {
        add => Events.InitializeFinished += value;
        remove => Events.InitializeFinished -= value;
    }

    [Dependency] private static partial Listeners Events { get; }

    private sealed class Listeners
    {
        public Action? DownloadStarted { get; set; }
        public Action? DownloadFinished { get; set; }
        public Action? DownloadFailed { get; set; }
        public Action? Changed { get; set; }
        public Action? ConfigUnchanged { get; set; }
        public Action? InitializeStarted { get; set; }
        public Action? InitializeFinished { get; set; }
        public bool Initialized { get; set; }
    }
}
