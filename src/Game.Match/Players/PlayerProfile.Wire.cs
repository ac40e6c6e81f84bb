/*
 * Writes a profile to the network and reads it back as a bare run of values, without names or
 * tags. The order and type of the calls in Serialize are therefore the format, and Deserialize
 * must make the matching reads in the same order; a field added, moved or retyped in one alone
 * shifts what follows. Protobuf messages carry their size in front and the stickers their count,
 * so the reader knows where each ends.
 */
using Engine.Network;
using Google.Protobuf;
using Protos;

namespace Game.Match.Players;

public sealed partial class PlayerProfile
{
    public override void Serialize(NetworkWriter writer)
    {
        writer.WriteText(Name);
        writer.WriteText(PlayerId);
        writer.WriteText(CharacterKey);
        writer.WriteText(TeamId);
        writer.WriteInt32(League);
        writer.WriteInt32(CharMMR);
        writer.WriteInt32(Score);
        writer.WriteInt32(CharScore);
        writer.WriteInt32(CharacterLevel);
        WriteStickers(writer);
        writer.WriteBool(IsSubscriber);
        WriteMessage(writer, Items);
        writer.WriteUInt32(SkinId);
        writer.WriteUInt32(AbTest);
        writer.WriteUInt32((uint)PrestigeTitle);
        writer.WriteText(ClanName);
        writer.WriteInt32(LoadoutSize);
        WriteMessage(writer, CharacterUpgrade);
        writer.WriteText(ActivePrimalInstinct);
        WriteMessage(writer, ClanBadge);
        writer.WriteBool(IsPayingEnergy);
        writer.WriteInt32(GemBalance);
        WriteMessage(writer, ConsumablesConfig);
        writer.WriteInt32(MatchMakerCharScore);
        writer.WriteText(GameModeSlotsGroup);
    }

    public override void Deserialize(NetworkReader reader)
    {
        Name = reader.ReadText();
        // ReadText can give null, which becomes an empty string for the properties that may not be
        // null. Name, ClanName and ActivePrimalInstinct keep it.
        PlayerId = reader.ReadText() ?? "";
        CharacterKey = reader.ReadText() ?? "";
        TeamId = reader.ReadText() ?? "";
        League = reader.ReadInt32();
        CharMMR = reader.ReadInt32();
        Score = reader.ReadInt32();
        CharScore = reader.ReadInt32();
        CharacterLevel = reader.ReadInt32();
        StickerDeck = ReadStickers(reader);
        IsSubscriber = reader.ReadBool();
        Items = PlayerProfileItems.Parser.ParseFrom(reader.ReadSegmentWithSize());
        SkinId = reader.ReadUInt32();
        AbTest = reader.ReadUInt32();
        PrestigeTitle = (PrestigeTitle)reader.ReadUInt32();
        ClanName = reader.ReadText();
        LoadoutSize = reader.ReadInt32();
        CharacterUpgrade = ProfileCharacterUpgrade.Parser.ParseFrom(reader.ReadSegmentWithSize());
        ActivePrimalInstinct = reader.ReadText();
        ClanBadge = ClanBadge.Parser.ParseFrom(reader.ReadSegmentWithSize());
        IsPayingEnergy = reader.ReadBool();
        GemBalance = reader.ReadInt32();
        ConsumablesConfig = ConsumablesMatchConfig.Parser.ParseFrom(reader.ReadSegmentWithSize());
        MatchMakerCharScore = reader.ReadInt32();
        GameModeSlotsGroup = reader.ReadText() ?? "";
    }

    /// <summary>
    /// The size goes first, so that ReadSegmentWithSize can cut out just this message. The message
    /// must not be null, as CalculateSize is called on it.
    /// </summary>
    private static void WriteMessage(NetworkWriter writer, IMessage message) => message.WriteTo(writer.AppendWithSize(message.CalculateSize()));

    /// <summary>Writes the stickers. The count has one byte, so further ones are left out.</summary>
    private void WriteStickers(NetworkWriter writer)
    {
        var count = Math.Min(StickerDeck.Length, byte.MaxValue);
        // The count written and the count looped over must be the same. With 300 stickers both are
        // 255; an uncapped 300 would be cast to 44 and leave 256 texts that the reader takes for
        // later fields.
        writer.WriteByte((byte)count);
        for (var index = 0; index < count; index++)
            writer.WriteText(StickerDeck[index]);
    }

    private static string[] ReadStickers(NetworkReader reader)
    {
        // A count of 0 gives an empty array, not null.
        var stickers = new string[reader.ReadByte()];
        for (var index = 0; index < stickers.Length; index++)
            stickers[index] = reader.ReadText() ?? "";

        return stickers;
    }
}
