using Game.Account;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Benchmarks.Account;

/// <summary>Fills an account as after two years of play: every list is long, every field set.</summary>
internal static class VeteranAccount
{
    private const int Entries = 40;
    private const int Depth = 4;

    public static void Furnish(PlayerAccount account)
    {
        var player = account.Player.Data.Clone();
        ISection[] sections = [account.Player, account.Inventory, account.Chests, account.Missions, account.Items, account.Loadouts, account.Season, account.Events, account.Stickers, account.BattlePassRoad];
        foreach (var section in sections)
            Fill(section.Message, Depth);

        account.Player.Data.Id = player.Id;
        account.Player.Touch();
        account.Inventory.Touch();
        account.Chests.Touch();
        account.Missions.Touch();
        account.Items.Touch();
        account.Loadouts.Touch();
        account.Season.Touch();
        account.Events.Touch();
        account.Stickers.Touch();
        account.BattlePassRoad.Touch();
    }

    private static void Fill(IMessage message, int depth)
    {
        foreach (var field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            if (field.IsMap || (depth == 0 && field.FieldType == FieldType.Message))
                continue;

            if (!field.IsRepeated)
            {
                field.Accessor.SetValue(message, Create(field, 7, depth));
                continue;
            }

            var list = (System.Collections.IList)field.Accessor.GetValue(message);
            for (var i = 0; i < (depth == Depth ? Entries : 3); i++)
                list.Add(Create(field, i, depth));
        }
    }

    private static object Create(FieldDescriptor field, int number, int depth)
    {
        switch (field.FieldType)
        {
            case FieldType.Message:
                var inner = field.MessageType.Parser.ParseFrom(ByteString.Empty);
                Fill(inner, depth - 1);
                return inner;
            case FieldType.String:
                return $"some_key_{number}";
            case FieldType.Bool:
                return true;
            case FieldType.Enum:
                return Enum.ToObject(field.EnumType.ClrType, 0);
            case FieldType.UInt32:
                return (uint)number + 1000;
            case FieldType.UInt64:
                return (ulong)number + 1700000000;
            case FieldType.Int64:
                return (long)number + 1700000000;
            case FieldType.Float:
                return number + 0.5f;
            case FieldType.Double:
                return number + 0.5;
            case FieldType.Bytes:
                return ByteString.CopyFromUtf8("bytes");
            default:
                return number + 1000;
        }
    }
}
