namespace Game.Account.Routes;

/// <summary>Marks an interface whose methods are routes, each named like its method: <c>[Routes("metagame.chestHandler")]</c>.</summary>
[AttributeUsage(AttributeTargets.Interface)]
public sealed class RoutesAttribute(string handler) : Attribute
{
    public string Handler => handler;
}

/// <summary>Names the last word of a route where it is not the method's name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RouteAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>The client may have changed its copy of the account ahead of the answer. After a refusal it fetches the account anew; any other failure cancels whatever else was asked and ends the connection.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class PanicsAttribute : Attribute;

/// <summary>The answer says how a part of the account is. It is fetched anew if the player has asked for a change meanwhile, for it would undo what he sees.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RefreshesAttribute : Attribute;

/// <summary>Nothing of the account changes, so that what <see cref="RefreshesAttribute"/> has asked for meanwhile still holds.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ChangesNothingAttribute : Attribute;

/// <summary>Whoever waits for the answer hears of a cancellation as a failure: <see cref="QuenzaCodes.PreconditionFailed"/>, or why the server turns everybody away.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TellsWhenCancelledAttribute : Attribute;

/// <summary>The request does not wait for those before it, nor do others wait for it.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OffQueueAttribute : Attribute;

/// <summary>The answer's code says whether the server refused; elsewhere every answer is a success.</summary>
/// <param name="accepted">What counts as a success beside <see cref="QuenzaCodes.Ok"/>.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RefusesByCodeAttribute(params string[] accepted) : Attribute
{
    public IReadOnlyList<string> Accepted => accepted;
}

/// <summary>Marks a class that answers the routes of all handlers in its project which are made from the same: <c>[Handlers] sealed partial class PlayerRoutes : Dispatcher&lt;Visit&gt;</c>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HandlersAttribute : Attribute;
