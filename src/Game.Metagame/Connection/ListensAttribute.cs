namespace Game.Metagame.Connection;

/// <summary>Creates a client at login rather than at its first use, so that it receives pushes from the start.</summary>
public sealed class ListensAttribute : ClassAttribute
{
    private Action _make = null!;

    /// <summary>Creates all these clients in the runtime, unless they exist.</summary>
    public static void MakeAll()
    {
        foreach (var client in Classes.With<ListensAttribute>())
            client._make();
    }

    public void For<T>() where T : class => _make = static () => Runtime.Current.Get<T>();
}
