namespace Game.Metagame.Connection;

/// <summary>Makes a client at the login, since it has to be there when the server says something unasked.</summary>
public sealed class ListensAttribute : ClassAttribute
{
    private Action _make = null!;

    /// <summary>The runtime gets all these clients, unless it has them.</summary>
    public static void MakeAll()
    {
        foreach (var client in Classes.With<ListensAttribute>())
            client._make();
    }

    public void For<T>() where T : class => _make = static () => Runtime.Current.Get<T>();
}
