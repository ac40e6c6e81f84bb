using Engine.Network;
using Game.Match.Cheats;
using Game.Match.Hosting;

namespace Game.Match.Status;

/// <summary>Sends the debug settings for statuses from a developer's cheat page to the match server.</summary>
/// <param name="StatusSystemDebug">Whether debugging is on. Otherwise the keys are not sent.</param>
/// <param name="Behaviours">The keys of the statuses to follow.</param>
/// <param name="Values">The keys of the status values to follow.</param>
public readonly partial record struct StatusSystemDebuggerSetupMessage(bool StatusSystemDebug, IReadOnlyList<int> Behaviours, IReadOnlyList<int> Values)
    : IWireRecord<StatusSystemDebuggerSetupMessage>
{
    [Dependency] private static partial DebugOptionsCheats DebugOptionsCheats { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    /// <summary>Creates the message from this program's cheat page.</summary>
    public static StatusSystemDebuggerSetupMessage FromCheats()
    {
        return new(DebugOptionsCheats.StatusSystemDebug, DebugOptionsCheats.SelectedStatusSystemBehaviours, DebugOptionsCheats.SelectedStatusSystemValues);
    }

    public static StatusSystemDebuggerSetupMessage Read(NetworkReader reader) =>
        reader.ReadBool() ? new(true, ReadKeys(reader), ReadKeys(reader)) : new(false, [], []);

    public void Write(NetworkWriter writer)
    {
        writer.WriteBool(StatusSystemDebug);
        if (!StatusSystemDebug)
            return;

        WriteKeys(writer, Behaviours);
        WriteKeys(writer, Values);
    }

    /// <summary>Applies the settings to this program's cheat page. Does nothing on servers that do not allow cheats.</summary>
    public void Apply()
    {
        if (!ServerDefines.CheatsEnabled)
            return;

        DebugOptionsCheats.StatusSystemDebug = StatusSystemDebug;
        DebugOptionsCheats.SelectedStatusSystemBehaviours.Clear();
        DebugOptionsCheats.SelectedStatusSystemBehaviours.AddRange(Behaviours);
        DebugOptionsCheats.SelectedStatusSystemValues.Clear();
        DebugOptionsCheats.SelectedStatusSystemValues.AddRange(Values);
    }

    private static int[] ReadKeys(NetworkReader reader)
    {
        var count = reader.ReadInt32();
        if (count is < 0 or > StatusDebugOptions.MostPicked || count > reader.Remaining / sizeof(int))
            throw new WireException($"Nobody picks {count} keys in {reader.Remaining} bytes.");

        var keys = new int[count];
        for (var i = 0; i < count; i++)
            keys[i] = reader.ReadInt32();

        return keys;
    }

    private static void WriteKeys(NetworkWriter writer, IReadOnlyList<int> keys)
    {
        writer.WriteInt32(keys.Count);
        foreach (var key in keys)
            writer.WriteInt32(key);
    }
}
