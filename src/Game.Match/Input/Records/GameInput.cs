using Engine.Network;

namespace Game.Match.Input;

/// <summary>One action of a player: its kind and what it needs to be carried out anywhere.</summary>
public abstract class GameInput : IWireRecord<GameInput>
{
    /// <summary>A sticker's key is all that has no fixed size.</summary>
    private const int MostBytes = 256;

    /// <summary>On the server, it came from a client, which may claim what it likes.</summary>
    public bool IsReceived { get; internal set; }

    public abstract InputType GetInputType();

    /// <summary>The players who see this one hear of it, too.</summary>
    public virtual bool IsBroadcastable() => GetInputType() is not
        (InputType.Buffer or InputType.LandingPosition or InputType.LandingSticker or InputType.Heal or InputType.NotifyTeam
        or InputType.MedKitPurchase or InputType.ConsumablePurchase);

    /// <summary>1 for what soon follows anyway, 0 for what must arrive.</summary>
    public int GetSendChannelType() => GetInputType()
        is InputType.Aim or InputType.AimHide or InputType.AimDynamic or InputType.AimGeneric
        or InputType.Sticker or InputType.LandingSticker or InputType.MusicAura ? 1 : 0;

    /// <summary>Writes the input behind its kind, as it stands between others.</summary>
    public void Serialize(NetworkWriter writer)
    {
        writer.WriteByte((byte)GetInputType());
        SerializeInternal(writer);
    }

    /// <summary>Writes the input as an argument of a call: with its size in front.</summary>
    public void Write(NetworkWriter writer)
    {
        using var raw = Runtime.Current.Get<NetworkSession>().Writers.Rent();
        Serialize(raw);
        writer.WriteBytesWithSize(raw.Written);
    }

    public static GameInput Read(NetworkReader reader)
    {
        var end = reader.ReadSegmentWithSize(MostBytes).Count;
        var start = reader.Position - end;
        end = reader.Position;
        reader.Rewind(start);
        var input = GameInputReader.CreateInputFromReader(reader);
        return reader.Position == end ? input : throw new WireException($"An input of kind {input.GetInputType()} has another size.");
    }

    protected abstract void SerializeInternal(NetworkWriter writer);
}
