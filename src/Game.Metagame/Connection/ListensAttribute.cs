namespace Game.Metagame.Connection;

/// <summary>Makes a client at the login, since it has to be there when the server says something unasked.</summary>
public sealed class ListensAttribute : ClassAttribute
{
    private Action _make = null!;

    public void For<T>() where T : class => _make = static () => Runtime.Current.Get<T>();

    /// <summary>The runtime gets the client, unless it has one.</summary>
    public void Make() => _make();
}
