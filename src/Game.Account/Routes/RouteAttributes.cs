namespace Game.Account.Routes;

/// <summary>Marks an interface whose methods are routes, named after the methods: <c>[Routes("metagame.chestHandler")]</c>.</summary>
[AttributeUsage(AttributeTargets.Interface)]
public sealed class RoutesAttribute(string handler) : Attribute
{
    public string Handler => handler;
}

/// <summary>Sets the last part of a route's name if it differs from the method's name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RouteAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>The client may change its copy of the account before the answer arrives. After a refusal it
/// reloads the account. Any other failure cancels all other requests and closes the connection.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PanicsAttribute : Attribute;

/// <summary>The answer contains a part of the account. If the player has requested a change meanwhile,
/// the part is requested again, since the outdated answer would undo the change on the screen.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RefreshesAttribute : Attribute;

/// <summary>The request never changes the account, so answers of <see cref="RefreshesAttribute"/> requests stay valid.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ChangesNothingAttribute : Attribute;

/// <summary>If the request is cancelled, the caller gets an exception: <see
/// cref="QuenzaCodes.PreconditionFailed"/>, or the reason why the server refuses all players.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TellsWhenCancelledAttribute : Attribute;

/// <summary>The request does not queue: it neither waits for earlier requests nor delays later ones.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OffQueueAttribute : Attribute;

/// <summary>The answer contains a code that tells whether the server has refused the request. For other routes, every answer means success.</summary>
/// <param name="accepted">Codes that mean success beside <see cref="QuenzaCodes.Ok"/>.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RefusesByCodeAttribute(params string[] accepted) : Attribute
{
    public IReadOnlyList<string> Accepted => accepted;
}

/// <summary>Marks a class that dispatches to all handlers of its project with the same constructor
/// argument: <c>[Handlers] sealed partial class PlayerRoutes : Dispatcher&lt;Visit&gt;</c>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HandlersAttribute : Attribute;
