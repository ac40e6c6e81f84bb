using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Puts inputs on the wire, each behind its kind, and takes them off again.</summary>
public static class GameInput
{
    /// <summary>What the attribute of a kind says.</summary>
    public static InputAttribute KindOf<T>() where T : struct, IGameInput<T> => Classes.With<InputAttribute>().On(typeof(T))!;

    /// <summary>Writes the input behind its kind, as it stands between others.</summary>
    public static void Serialize<T>(this T input, NetworkWriter writer) where T : struct, IGameInput<T>
    {
        writer.WriteByte((byte)KindOf<T>().Key);
        input.Write(writer);
    }

    /// <summary>Finds what reads the rest of an input behind its kind.</summary>
    public static InputAttribute KindOf(InputType type) => Classes.With<InputAttribute>().Find(type) ?? throw new WireException($"There is no input of kind {type}.");

    /// <summary>Reads what follows the kind.</summary>
    public static T Read<T>(NetworkReader reader) where T : struct, IGameInput<T>
    {
        var input = T.OnRead(T.Read(reader));
        Check(T.SlotOf(input));
        return input;
    }

    /// <summary>Refuses slots that there are not.</summary>
    internal static InventorySlotType Check(InventorySlotType slot) =>
        slot <= InventorySlotType.TriggeredAbility ? slot : throw new WireException($"There is no slot {slot}.");

    /// <summary>The tick that a client names, as far as it can be true.</summary>
    /// <param name="tick">What the client says.</param>
    /// <param name="now">The server's tick.</param>
    /// <param name="wait">In how many ticks the skill can be used, as the server knows.</param>
    internal static int Believe(int tick, int now, int wait) =>
        Math.Clamp(tick, now - GameCoreConstants.MaxTicksClaimed, now + wait + GameCoreConstants.MaxTicksEarly);

    /// <summary>The delay that a client names, as far as it can be true.</summary>
    internal static short BelieveDelay(int delay, int wait) => (short)Math.Clamp(delay, wait, wait + GameCoreConstants.MaxTicksEarly);
}
