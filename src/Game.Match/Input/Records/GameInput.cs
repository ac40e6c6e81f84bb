using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Serializes inputs. Each is written behind a byte for its kind.</summary>
public static class GameInput
{
    /// <summary>The attribute of a kind of input.</summary>
    public static InputAttribute KindOf<T>() where T : struct, IGameInput<T> => Classes.With<InputAttribute>().On(typeof(T))!;

    /// <summary>Writes the kind and then the input.</summary>
    public static void Serialize<T>(this T input, NetworkWriter writer) where T : struct, IGameInput<T>
    {
        writer.WriteByte((byte)KindOf<T>().Key);
        input.Write(writer);
    }

    /// <summary>Finds the attribute of a kind, which can read the rest of the input.</summary>
    public static InputAttribute KindOf(InputType type) => Classes.With<InputAttribute>().Find(type) ?? throw new WireException($"There is no input of kind {type}.");

    /// <summary>Reads an input whose kind has been read already.</summary>
    public static T Read<T>(NetworkReader reader) where T : struct, IGameInput<T>
    {
        var input = T.OnRead(T.Read(reader));
        Check(T.SlotOf(input));
        return input;
    }

    /// <summary>Throws for slots that do not exist.</summary>
    internal static InventorySlotType Check(InventorySlotType slot) =>
        slot <= InventorySlotType.TriggeredAbility ? slot : throw new WireException($"There is no slot {slot}.");

    /// <summary>Limits the tick that a client claims to possible values.</summary>
    /// <param name="tick">The claimed tick.</param>
    /// <param name="now">The server's tick.</param>
    /// <param name="wait">Ticks until the skill is ready, according to the server.</param>
    internal static int Believe(int tick, int now, int wait) =>
        Math.Clamp(tick, now - GameCoreConstants.MaxTicksClaimed, now + wait + GameCoreConstants.MaxTicksEarly);

    /// <summary>Limits the delay in ticks that a client claims to possible values.</summary>
    internal static short BelieveDelay(int delay, int wait) => (short)Math.Clamp(delay, wait, wait + GameCoreConstants.MaxTicksEarly);
}
