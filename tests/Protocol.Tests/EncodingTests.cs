/*
 * Pins messages to fixed bytes and JSON, so that a changed field number, type or name shows. The
 * table test looks a message up by name through Schema and takes each row through parsing and
 * writing in both forms. The two others check that what the schema does not know, fields and enum
 * numbers, outlives a round trip.
 */
using System.Text.Json.Nodes;
using Google.Protobuf;
using Protos;

namespace Protocol.Tests;

/// <summary>The encoding of messages on the wire, as bytes and as JSON.</summary>
public class EncodingTests
{
    /// <summary>
    /// Rows hold a message name, its bytes in hex and its JSON. In 1A020805, 1A is field 3 with a
    /// length, 02 is that length, and 0805 is field 1 with the value 5. Negative numbers reveal the
    /// integer type: gems = -1 is zigzag-coded into the single byte 01, while scoreDelta = -2 takes
    /// ten bytes.
    /// </summary>
    [Theory]
    // Zero values are not sent; present messages are, even when they are empty.
    [InlineData("ConfigGameplay", "", "{}")]
    [InlineData("ConfigGameInfo", "920100", """{"configEvents":{}}""")]
    [InlineData("CharacterUpgrade", "22003200", """{"weapon1":{},"weapon3":{}}""")]
    // Oneofs
    [InlineData("GetContextualOfferArgs", "2200", """{"dataDynamicOffer":{}}""")]
    [InlineData("GetContextualOfferArgs", "1A020805", """{"dataOffer":{"expiration":"5"}}""")]
    [InlineData("DataDynamicOfferParam", "22040A020100", """{"valuesBool":{"values":[true,false]}}""")]
    // Maps
    [InlineData("BuyInfoAbTest", "0A070803120318AC02", """{"buyInfoByLeague":{"3":{"price":300}}}""")]
    [InlineData("ConfigBattle", "320D08FFFFFFFFFFFFFFFFFF011005", """{"matchmakingTimeouts":{"-1":5}}""")]
    [InlineData("SagaMap", "6A050A01611002", """{"CharacterBonusPoint":{"a":2}}""")]
    // Timestamps
    [InlineData("SeasonalCurrency", "1A060880E2CFAA06", """{"expireDate":"2023-11-14T22:13:20Z"}""")]
    [InlineData("MailboxClaim", "22061080CAB5EE01", """{"createdAt":"1970-01-01T00:00:00.500Z"}""")]
    // Numbers
    [InlineData("DataPlayer", "30FFFFFFFF0F3801", """{"gold":4294967295,"gems":-1}""")]
    [InlineData("DataPlayer", "D001FFFFFFFFFFFFFFFFFF01", """{"createdAt":"18446744073709551615"}""")]
    [InlineData("PlayerExitArgs", "30FEFFFFFFFFFFFFFFFF01", """{"scoreDelta":-2}""")]
    [InlineData("GambleReward", "1A080000003F0000803F", """{"chance":[0.5,1]}""")]
    [InlineData("LiveEvent", "3A0201FF", """{"SpreadsheetVariables":"Af8="}""")]
    // Enum values by their schema names
    [InlineData("Reward", "0808", """{"category":"prestige_badge"}""")]
    [InlineData("PersistentBot", "3804", """{"strategy":"MASTER"}""")]
    [InlineData("TofPlayerStatus", "3001", """{"gameState":"continue"}""")]
    // Fields are written by number, not in the order of the schema.
    [InlineData("ClanSearchResult", "200528074A02656E", """{"requiredScore":5,"memberCount":7,"language":"en"}""")]
    // Underscores vanish from JSON names, capitals stay.
    [InlineData("BlastFlipSymbolArgs", "120161", """{"traceId":"a"}""")]
    [InlineData("TimestampUTCAnswer", "0801", """{"TimestampUtc":"1"}""")]
    public void AMessageHasTheseBytesAndThisJson(string message, string bytes, string json)
    {
        var descriptor = Schema.Message(message);
        var parsed = descriptor.Parser.ParseFrom(Convert.FromHexString(bytes));

        // Writing must give back the same bytes, which also fixes the order of the fields.
        Assert.Equal(bytes, Convert.ToHexString(parsed.ToByteArray()));
        // Both texts pass through JsonNode to even out their spacing; the order of members still
        // counts.
        Assert.Equal(JsonNode.Parse(json)!.ToJsonString(), JsonNode.Parse(parsed.ToString()!)!.ToJsonString());
        Assert.Equal(parsed, JsonParser.Default.Parse(json, descriptor));
    }

    [Fact]
    public void UnknownFieldsSurviveCopyingAndWriting()
    {
        // Field 12 is retired, and field 200 belongs to a later version.
        var bytes = Convert.FromHexString("0A01616202" + "0801" + "C20C0162");
        // 0A0161 is field 1 with the text "a". The tag 62 is field 12 (12 * 8 + 2 = 98), and C20C
        // is the two-byte tag of field 200 (200 * 8 + 2 = 1602).
        var config = ConfigGameInfo.Parser.ParseFrom(bytes);

        Assert.Equal("a", config.Hash);
        Assert.Equal(bytes, config.Clone().ToByteArray());
        // Equality includes unknown fields, so the same hash alone is not enough.
        Assert.NotEqual(new ConfigGameInfo { Hash = "a" }, config);
    }

    [Fact]
    public void AnUnknownEnumNumberIsKept()
    {
        // 08 is the tag of field 1 as a plain number, and 99 fits into one byte.
        var reward = Reward.Parser.ParseFrom([0x08, 99]);

        Assert.Equal(99, (int)reward.Category);
        Assert.Equal([0x08, 99], reward.ToByteArray());
    }
}
