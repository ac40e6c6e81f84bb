namespace Engine;

/// <summary>Settings that a program chooses before its runtime starts.</summary>
public sealed record RuntimeOptions
{
    /// <summary>Folder of text content and built bundles.</summary>
    public string ContentFolder { get; init; } = "content";

    /// <summary>
    /// The <see cref="AppContext"/> setting that names a subfolder of the user's folder for all files of this program; not set if the
    /// program uses the whole folder.
    /// </summary>
    public const string FolderPart = "Engine.FolderPart";

    /// <summary>Folder for files that must persist: preferences, downloads.</summary>
    public string PersistentFolder { get; init; } = Path.Combine(OwnFolder, AppContext.GetData(FolderPart) as string ?? "");

    /// <summary>Folder for files that can be created again.</summary>
    public string CacheFolder { get; init; } = Path.Combine(OwnFolder, "cache");

    /// <summary>
    /// Folder of generated files, such as finished models, that come with the program, so that players need not wait for them at the first
    /// start.
    /// </summary>
    public string MadeFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "made");

    /// <summary>Whether the program runs without window, graphics and sound, as match servers and tests do.</summary>
    public bool Headless { get; init; } = true;

    /// <summary>Whether fields that only matter for pictures and sound are not loaded, as on match servers.</summary>
    public bool SkipsPresentation { get; init; }

    /// <summary>The source of real time; simulations use a <see cref="ManualClock"/>.</summary>
    public IRealClock RealClock { get; init; } = new SystemClock();

    /// <summary>
    /// The program's folder in the user's own data folder, to which other users of the machine cannot write. It may not exist yet: the code
    /// that writes there creates it.
    /// </summary>
    private static string OwnFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), AppDomain.CurrentDomain.FriendlyName);
}
