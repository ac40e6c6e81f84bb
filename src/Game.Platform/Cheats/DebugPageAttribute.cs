namespace Game.Platform.Cheats;

/// <summary>Puts a class on a page of the debug console, where its public properties and its public methods without parameters become entries.</summary>
/// <remarks>All classes that name a page make it up. Each is a service, and lives as long as the program.</remarks>
/// <param name="page">One of <see cref="DebugPages"/>.</param>
public sealed class DebugPageAttribute(string page) : ClassAttribute
{
    private Func<object> _find = null!;

    public string Page => page;

    /// <summary>The object whose members are the entries.</summary>
    public object Options => _find();

    public void For<T>() where T : class => _find = static () => Runtime.Current.Get<T>();
}

/// <summary>The pages of the debug console.</summary>
public static class DebugPages
{
    public const string Cheats = "Cheats";
    public const string QA = "QA";
    public const string China = "China";
}
