namespace Engine;

/// <summary>What a program decides before its runtime starts.</summary>
public sealed record RuntimeOptions
{
    /// <summary>Folder of text content and built bundles.</summary>
    public string ContentFolder { get; init; } = "content";

    /// <summary>What <see cref="AppContext"/> calls the part of the user's folder in which this program keeps everything, if not all of it is its own.</summary>
    public const string FolderPart = "Engine.FolderPart";

    /// <summary>Folder for what must outlive the program: preferences, downloads.</summary>
    public string PersistentFolder { get; init; } = Path.Combine(OwnFolder, AppContext.GetData(FolderPart) as string ?? "");

    /// <summary>Folder for what can be made again.</summary>
    public string CacheFolder { get; init; } = Path.Combine(OwnFolder, "cache");

    /// <summary>Folder of what was made ahead and comes with the program, for nobody shall wait for it on a machine that is new to the game.</summary>
    public string MadeFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "made");

    /// <summary>No window, no drawing, no sound: match servers and tests.</summary>
    public bool Headless { get; init; } = true;

    /// <summary>Leaves unloaded what content refers to only for eyes and ears; match servers do, tests may look at it without a window.</summary>
    public bool SkipsPresentation { get; init; }

    /// <summary>Real time; simulations put one in that they move by hand.</summary>
    public IRealClock RealClock { get; init; } = new SystemClock();

    /// <summary>The user's own, for other users of the machine may neither write there nor plant anything. It may be missing: whoever writes makes it, if that is possible.</summary>
    private static string OwnFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), AppDomain.CurrentDomain.FriendlyName);
}
