using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Network;

/// <summary>Restricts operations to the server or the client: <c>if (!NetworkGuard.ServerOnly()) return;</c></summary>
public static partial class NetworkGuard
{
    [Dependency] private static partial NetworkServer Server { get; }
    [Dependency] private static partial NetworkClient Client { get; }

    /// <summary>Whether a server runs; if not, logs a warning that names the calling operation.</summary>
    public static bool ServerOnly([CallerMemberName] string operation = "") =>
        Server.IsActive || Refuse("Server", "client", operation);

    /// <summary>Whether a client runs; if not, logs a warning that names the calling operation.</summary>
    public static bool ClientOnly([CallerMemberName] string operation = "") =>
        Client.IsActive || Refuse("Client", "server", operation);

    internal static void WarnServerOnly(string signature) => Log.Warning($"[Server] function '{signature}' called on client");

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static bool Refuse(string side, string calledOn, string operation)
    {
        Log.Warning($"[{side}] function '{SignatureOf(operation)}' called on {calledOn}");
        return false;
    }

    private static string SignatureOf(string operation)
    {
        foreach (var frame in new StackTrace(2, fNeedFileInfo: false).GetFrames())
        {
            if (frame.GetMethod() is { } method && (method.Name == operation || method.Name.EndsWith("_" + operation, StringComparison.Ordinal)))
                return Describe(method);
        }

        return operation;
    }

    private static string Describe(MethodBase method)
    {
        var result = method is MethodInfo info ? info.ReturnType.FullName : typeof(void).FullName;
        var arguments = string.Join(',', method.GetParameters().Select(static parameter => parameter.ParameterType.FullName));
        return $"{result} {method.DeclaringType?.FullName}::{method.Name}({arguments})";
    }
}
