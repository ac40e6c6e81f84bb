using System.Collections;
using System.Reflection;
using Game.Metagame.Connection;

namespace Thicket.Tests;

/// <summary>Knows what a player's program has asked and not yet heard from the server of accounts, which answers in real time.</summary>
/// <remarks>The player's own time stands still meanwhile, or a busy machine would look like a dead server.</remarks>
internal static class Answers
{
    private const BindingFlags Fields = BindingFlags.Instance | BindingFlags.NonPublic;

    private static readonly FieldInfo Client = typeof(MetagameClient).GetField("_client", Fields)!;
    private static readonly FieldInfo Requests = typeof(QuenzaClient).GetField("_requests", Fields)!;

    public static bool AreUnderWay(Runtime runtime) =>
        runtime.Find<IMetagameClient>() is MetagameClient client && ((ICollection)Requests.GetValue(Client.GetValue(client))!).Count > 0;
}
