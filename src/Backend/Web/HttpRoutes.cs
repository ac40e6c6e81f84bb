/*
 * Builds a table of routes by reflection and hands each request to the method whose path fits
 * best. The table for the assembly is built once, and the constructor checks every handler's
 * shape, so a wrong signature fails there and not on a request. A caller uses Find first and then
 * Answer on the route it got. Answer makes a new handler around a Visit, a Transaction or the
 * World; the first two run inside World.Do, the last runs directly.
 */
using System.Reflection;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Routes;

namespace Backend.Web;

/// <summary>Finds the method that answers an HTTP request, among all classes with <see cref="IHttpHandler"/>.</summary>
internal sealed class HttpRoutes
{
    /// <summary>
    /// The types that a handler's constructor may ask for, compared exactly. Route.Answer decides
    /// by the same types, so one added here needs a case there too.
    /// </summary>
    private static readonly Type[] Callers = [typeof(Visit), typeof(Transaction), typeof(World)];

    public static readonly HttpRoutes All = new(typeof(HttpRoutes).Assembly.GetTypes());

    /// <summary>All routes, those with the longest path first.</summary>
    private readonly Route[] _routes;

    /// <exception cref="MissingMethodException">A method has the wrong signature.</exception>
    public HttpRoutes(IEnumerable<Type> handlers) => _routes =
    [
        .. from type in handlers
           where type is { IsAbstract: false } && type.IsAssignableTo(typeof(IHttpHandler))
           from method in type.GetMethods()
           from route in method.GetCustomAttributes<HttpRouteAttribute>()
           orderby route.Path.Length descending
           select new Route(route, method),
    ];

    /// <summary>The route of a request; null if there is none, with the methods that the path does support.</summary>
    public (Route? Route, string[] Methods) Find(string method, string path)
    {
        Route[] fitting = [.. _routes.Where(route => route.Fits(path))];
        // Both results keep the order of _routes, so the longest path that supports the method
        // wins. With POST on "/a/b" and GET on "/a/", a GET of "/a/b" goes to "/a/".
        return (fitting.FirstOrDefault(route => route.Says.Method == method), [.. fitting.Select(static route => route.Says.Method).Distinct()]);
    }

    /// <summary>A method that answers requests.</summary>
    public sealed class Route
    {
        private readonly MethodInfo _method;
        private readonly Type _caller;
        private readonly ConstructorInvoker _make;

        public Route(HttpRouteAttribute says, MethodInfo method)
        {
            (Says, _method) = (says, method);
            var maker = method.DeclaringType!.GetConstructors() is [var only] && only.GetParameters() is [var taken] && Callers.Contains(taken.ParameterType) ? only : null;
            if (maker == null || method.ReturnType != typeof(Task<HttpAnswer>) || method.GetParameters() is not [{ ParameterType: var asked }] || asked != typeof(HttpCall))
                throw new MissingMethodException($"{method.DeclaringType}.{method.Name} cannot answer HTTP requests.");

            (_caller, _make) = (maker.GetParameters()[0].ParameterType, ConstructorInvoker.Create(maker));
        }

        public HttpRouteAttribute Says { get; }

        /// <summary>
        /// "/a/" fits "/a/" and "/a/b" but not "/a".
        /// </summary>
        public bool Fits(string path) => Says.Path.EndsWith('/') ? path.StartsWith(Says.Path, StringComparison.Ordinal) : path == Says.Path;

        public Task<HttpAnswer> Answer(HttpCall call, World world, string? origin)
        {
            // For a route "/a/" and the path "/a/b/c", the rest is "b/c"; for an exact route it is
            // empty.
            call.Rest = call.Path[Says.Path.Length..];
            return _caller == typeof(World) ? Answer((object)world, call) : world.Do(transaction => World.Complete(Says.Path, Answer(_caller == typeof(Visit) ? Admit(transaction, call, Says.Purpose ?? call.Path) : transaction, call)), origin);
        }

        /// <exception cref="RequestException">The pass is invalid, or the server is in maintenance.</exception>
        private static Visit Admit(Transaction transaction, HttpCall call, string purpose)
        {
            // The pass comes first, so a request without a player is unauthorized even during
            // maintenance.
            var player = call.FindPlayer(transaction, purpose) ?? throw new RequestException(QuenzaCodes.Unauthorized, "Whose request is this?");
            (transaction.World.Options.FindAnnouncement() with { OldestBuild = 0 }).Check(transaction.Now, new Dictionary<string, string>());
            return new Visit(transaction, player);
        }

        /// <summary>
        /// The delegate is bound to the new handler, so an exception of the method arrives as it
        /// is, not wrapped as by MethodInfo.Invoke.
        /// </summary>
        private Task<HttpAnswer> Answer(object caller, HttpCall call) => _method.CreateDelegate<Func<HttpCall, Task<HttpAnswer>>>(_make.Invoke(caller))(call);
    }
}
