namespace Game.Platform.Cheats;

/// <summary>Adds a class to a page of the debug console. Its public properties and its public methods without parameters become entries.</summary>
/// <remarks>A page consists of all classes that name it. Each of them is a service, and lives as long as the program.</remarks>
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
