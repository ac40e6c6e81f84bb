namespace Backend.Web;

/// <summary>Marks a class whose methods answer HTTP requests. Like other handlers, it is made anew for each, from one of these:</summary>
/// <remarks>
/// A <see cref="Hosting.Visit"/> of the player whose pass the request carries; nobody else is let in.
/// A <see cref="Storage.Transaction"/> that reads or changes accounts for whoever asks.
/// The <see cref="Hosting.World"/> for what has nothing to do with accounts and may wait, as for a disk.
/// </remarks>
internal interface IHttpHandler;

/// <summary>Says what a method of an <see cref="IHttpHandler"/> answers. It takes an <see cref="HttpCall"/>, and returns the task of an <see cref="HttpAnswer"/>.</summary>
/// <param name="path">An address, or with a slash at its end all addresses below it. The longest one that fits answers.</param>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class HttpRouteAttribute(string method, string path) : Attribute
{
    public string Method => method;
    public string Path => path;

    /// <summary>What a player's pass has to be for: the very address, unless one pass opens a whole service, as <see cref="Game.Account.Connection.PlayerPass.LiveOps"/> does.</summary>
    public string? Purpose { get; init; }

    /// <summary>The longest body that is taken in.</summary>
    public int MostBytes { get; init; } = 1 << 16;
}
