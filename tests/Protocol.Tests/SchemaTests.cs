/*
 * Compares the schema with fixed counts and lists, so that a lost, added or retyped field shows as
 * a wrong number. The tests read descriptors through Schema, which includes nested messages but
 * not map entries. The totals and the table by type belong together: its columns add up to 1442
 * singular and 303 repeated fields, which makes the 1745 of the total, so a new field changes
 * both.
 */
using Google.Protobuf.Reflection;

namespace Protocol.Tests;

/// <summary>
/// Peers break silently when a field is missing or has another type, so the size of the schema is counted here.
/// </summary>
public class SchemaTests
{
    [Fact]
    public void TheSchemaIsComplete()
    {
        Assert.Equal(251, Schema.Files.Count);
        Assert.Equal(461, Schema.Messages.Count);
        Assert.Equal(1745, Schema.Fields.Count);
        Assert.Equal(68, Schema.Fields.Count(field => field.IsMap));
        Assert.Equal(16, Schema.Enums.Count);
        Assert.Equal(86, Schema.Enums.Sum(type => type.Values.Count));
    }

    [Theory]
    [InlineData(FieldType.String, 510, 32)]
    [InlineData(FieldType.Message, 244, 226)]
    [InlineData(FieldType.Int32, 233, 14)]
    [InlineData(FieldType.UInt32, 157, 9)]
    [InlineData(FieldType.Bool, 125, 2)]
    [InlineData(FieldType.UInt64, 69, 0)]
    [InlineData(FieldType.Fixed64, 2, 0)]
    [InlineData(FieldType.Float, 35, 18)]
    [InlineData(FieldType.Int64, 34, 0)]
    [InlineData(FieldType.Enum, 23, 0)]
    [InlineData(FieldType.Double, 3, 2)]
    [InlineData(FieldType.SInt32, 3, 0)]
    [InlineData(FieldType.Bytes, 4, 0)]
    public void EachTypeIsUsedAsOften(FieldType type, int singular, int repeated)
    {
        var fields = Schema.Fields.Where(field => field.FieldType == type).ToList();
        // Map fields count as repeated messages, so the 68 maps are among the 226 of that row.
        Assert.Equal((singular, repeated), (fields.Count(field => !field.IsRepeated), fields.Count(field => field.IsRepeated)));
    }

    [Fact]
    public void JsonNamesAreTheFieldNames()
    {
        // A JSON name drops each underscore and raises the letter after it, as trace_id becomes
        // traceId, so only names with an underscore may differ.
        var renamed = Schema.Fields.Where(field => field.JsonName != field.Name).ToList();

        Assert.Equal(37, renamed.Count);
        Assert.All(renamed, field => Assert.Contains('_', field.Name));
        // A capital at the start of a field name stays in JSON, so these names do not follow the
        // usual lower-case start.
        Assert.Equal(103, Schema.Fields.Count(field => char.IsUpper(field.JsonName[0])));
    }

    /// <summary>Older peers may still send these field numbers, which must not be reused.</summary>
    [Theory]
    [InlineData("AuthenticatePlayerAnswer", 8, 18)]
    [InlineData("ChangeCharPush", 2, 3, 4)]
    [InlineData("ConfigAds", 1, 2)]
    [InlineData("ConfigBattle", 2, 3, 4, 5)]
    [InlineData("ConfigBattleRewards", 3, 4, 5, 6, 7, 8)]
    [InlineData("ConfigCharacter", 6)]
    [InlineData("ConfigChest", 1, 3)]
    [InlineData("ConfigGameInfo", 12)]
    [InlineData("ConfigItems", 3)]
    [InlineData("DataCharacter", 6, 7)]
    [InlineData("GetPlayerProfileAnswer", 13)]
    [InlineData("TeamMember", 8)]
    public void RetiredNumbersStayReserved(string message, params int[] numbers)
    {
        var ranges = Schema.Message(message).ToProto().ReservedRange;
        // End is exclusive: the numbers 2 to 4 are a range from 2 to 5, which expands to 2, 3, 4.
        // The lists must match exactly and in order, so a newly reserved number has to be added to
        // its row.
        Assert.Equal(numbers, ranges.SelectMany(range => Enumerable.Range(range.Start, range.End - range.Start)));
    }
}
