namespace Backend.Web;

/// <summary>Marks a class whose methods answer HTTP requests. Like other handlers,
/// it is constructed anew for each request, with one of these arguments:</summary>
/// <remarks>
/// A <see cref="Hosting.Visit"/> of the player whose pass the request carries. Requests without a valid pass are refused.
/// A <see cref="Storage.Transaction"/>, to read or change accounts without a login.
/// The <see cref="Hosting.World"/>, for requests that do not need accounts and may wait, for instance for a disk.
/// </remarks>
internal interface IHttpHandler;

/// <summary>Marks the method of an <see cref="IHttpHandler"/> that answers a route. It takes
/// an <see cref="HttpCall"/> and returns a task with an <see cref="HttpAnswer"/>.</summary>
/// <param name="path">The exact path, or with a slash at the end all paths below it. The longest matching path wins.</param>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class HttpRouteAttribute(string method, string path) : Attribute
{
    public string Method => method;
    public string Path => path;

    /// <summary>The purpose that the player's pass must have: usually the path itself, or a value for
    /// a whole service such as <see cref="Game.Account.Connection.PlayerPass.LiveOps"/>.</summary>
    public string? Purpose { get; init; }

    /// <summary>The maximum length of the request's body.</summary>
    public int MostBytes { get; init; } = 1 << 16;
}
