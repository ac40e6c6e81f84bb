/*
 * Turns each marked method into a sender, which becomes the method's own body, and a case in
 * InvokeCall, which reads the arguments on arrival and passes them to the method named On plus the
 * call's name. Both sides take the id from IdOf and the arguments from SentOf, in the same order
 * and with the same WireOptions; changing one side alone would make the reader misread the
 * message. Ids that a class does not know go to its base class.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>Generates the sender and the receiver of a component's remote calls.</summary>
internal static class CallWriter
{
    public static void Write(StringBuilder code, INamedTypeSymbol type)
    {
        var calls = type.GetMembers().OfType<IMethodSymbol>().Where(static method => method.CallKind() != null).ToArray();
        if (calls.Length == 0)
            return;

        // A lasting call names the call that ends it. If Show has LastsUntil = "Hide", the sender
        // of Hide gets Show in its ended list and emits EndCall with the id of Show.
        foreach (var call in calls)
            WriteSender(code, call, [.. calls.Where(other => other.Name != call.Name && other.EndOf() == call.Name)]);

        code.Append("protected override bool InvokeCall(uint call, global::Engine.Network.RemoteCallArrival arrival, global::Engine.Network.NetworkReader reader)\n{\nswitch (call)\n{\n");
        foreach (var call in calls)
            WriteReceiver(code, call);

        code.Append("default: return base.InvokeCall(call, arrival, reader);\n}\n}\n");
    }

    /// <summary>The id of a call. It contains the class, because derived classes may have calls of the same name with other arguments.</summary>
    private static string IdOf(IMethodSymbol call) => $"0x{NetworkFacts.Hash(call.ContainingType.WireName() + "." + call.Name):x8}u";

    private static IParameterSymbol[] SentOf(IMethodSymbol call) => [.. call.Parameters.Where(static parameter => !IsTarget(parameter))];

    /// <summary>
    /// Only a Target call uses its connection as the address instead of sending it. In a Server or
    /// Client call, a connection parameter is written like the other arguments.
    /// </summary>
    private static bool IsTarget(IParameterSymbol parameter) =>
        parameter.Type.Is(NetworkFacts.Connection) && ((IMethodSymbol)parameter.ContainingSymbol).CallKind() == "Target";

    /// <param name="code">The code to add to.</param>
    /// <param name="call">The call.</param>
    /// <param name="ended">The lasting calls that this call ends.</param>
    private static void WriteSender(StringBuilder code, IMethodSymbol call, IMethodSymbol[] ended)
    {
        var kind = call.CallKind();
        var parameters = string.Join(", ", call.Parameters.Select(static parameter => $"{parameter.Type.AnnotatedCode()} {parameter.Name}"));
        var sent = SentOf(call);
        code.Append($"{Declarations.ModifiersOf(call)} void {call.Name}({parameters})\n{{\n");
        // On the server the handler runs directly and the method returns, so nothing is
        // serialised.
        if (kind == "Server")
            code.Append($"if (IsServer)\n{{\nOn{call.Name}({string.Join(", ", sent.Select(static parameter => parameter.Name))});\nreturn;\n}}\n");

        // The single | evaluates each EndCall, where || would stop at the first true and leave
        // later calls unended. Only Client calls keep the result, to pass it on as isNeeded and
        // isForHost.
        if (ended.Length > 0)
            code.Append($"{(kind == "Client" ? "var isOnHost__" : "_")} = {string.Join(" | ", ended.Select(static lasting => $"EndCall({IdOf(lasting)})"))};\n");

        var lasts = call.EndOf() != null;
        // The sender returns early when it gets no writer, which would also skip KeepCall. A
        // lasting call therefore passes true, and this takes precedence over the host flag.
        var isNeeded = lasts ? ", isNeeded: true" : ended.Length > 0 && kind == "Client" ? ", isNeeded: isOnHost__" : "";
        var target = kind == "Target" ? ", " + (call.Parameters.FirstOrDefault(IsTarget)?.Name ?? "null") : "";
        code.Append($"if (Begin{kind}Call({IdOf(call)}, {TypeFacts.Quote(Declarations.SignatureOf(call))}{target}{isNeeded}) is not {{ }} writer__)\nreturn;\n");
        foreach (var parameter in sent)
            code.Append(WireCode.Write(parameter.Type, parameter.Name, "writer__", WireOptions.Of(parameter))).Append(";\n");

        if (lasts)
            code.Append($"KeepCall({IdOf(call)}, writer__, {call.ChannelOf()});\n");

        var isForViewers = call.IsForViewers() ? ", isForViewers: true" : "";
        var isForHost = ended.Length > 0 && kind == "Client" ? ", isForHost: isOnHost__" : "";
        code.Append($"Send{kind}Call(writer__, {call.ChannelOf()}{target}{isForViewers}{isForHost});\n}}\n");
    }

    private static void WriteReceiver(StringBuilder code, IMethodSymbol call)
    {
        var sent = SentOf(call);
        // A refused call still returns true: its id was recognised, so the search must not go on
        // in the base class.
        code.Append($"case {IdOf(call)}:\n{{\nif (!arrival.Accepts(global::Engine.Network.RemoteCallKind.{call.CallKind()}, {TypeFacts.Quote(call.Name)}))\nreturn true;\n");
        for (var i = 0; i < sent.Length; i++)
            code.Append($"var argument{i} = {WireCode.Read(sent[i].Type, "reader", WireOptions.Of(sent[i]))};\n");

        code.Append($"arrival.CheckEnd(reader);\nOn{call.Name}({string.Join(", ", sent.Select(static (_, i) => "argument" + i))});\nreturn true;\n}}\n");
    }
}
