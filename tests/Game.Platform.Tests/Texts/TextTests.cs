/*
 * Checks small helpers for text, JSON and network waits, mostly by comparing a result with a fixed
 * value. The helpers are called directly; only the test of broken JSON also reads the log that the
 * base class collects.
 */
using System.Text.Json;
using Game.Platform.Texts;
using Game.Platform.Web;
using Game.Testing;
using Protos;

namespace Game.Platform.Tests.Texts;

public sealed class TextTests : RuntimeTest
{
    /// <summary>
    /// Numbers from 4000 on just repeat the M, and zero or less gives an empty text instead of an
    /// error.
    /// </summary>
    [Theory]
    [InlineData(1994, "MCMXCIV")]
    [InlineData(4000, "MMMM")]
    [InlineData(9, "IX")]
    [InlineData(0, "")]
    [InlineData(-5, "")]
    public void Roman_numerals(int number, string numeral) => Assert.Equal(numeral, StringUtils.ToRomanNumeral(number));

    /// <summary>
    /// Each capital starts a new word, so "ABC" falls into three, but no underscore is put before
    /// the first.
    /// </summary>
    [Theory]
    [InlineData("PlayerName", "player_name")]
    [InlineData("playerName", "player_name")]
    [InlineData("ABC", "a_b_c")]
    [InlineData("", "")]
    public void Snake_case(string text, string snake) => Assert.Equal(snake, text.SnakeCase());

    /// <summary>
    /// The 7 is the fallback. It is returned when nothing matches, when the pattern has no group to
    /// take the number from, and when the number is too large for an int.
    /// </summary>
    [Theory]
    [InlineData("12h", "([0-9]+)h", 12)]
    [InlineData("3d", "([0-9]+)h", 7)]
    [InlineData("3d", "[0-9]+d", 7)]
    [InlineData("99999999999h", "([0-9]+)h", 7)]
    public void A_number_in_a_text(string text, string pattern, int number) =>
        Assert.Equal(number, RegexUtils.ExtractIntFromRegex(text, pattern, 7));

    [Fact]
    public void Null_is_refused_where_a_record_needs_a_value()
    {
        Assert.Null(JsonText.Read<Note>("""{"title": "a", "answer": null}""")!.Answer);
        Assert.Throws<JsonException>(static () => JsonText.Read<Note>("""{"title": null}"""));
        // Names is a field, so this also shows that fields are read and held to the same rule as
        // properties.
        Assert.Throws<JsonException>(static () => JsonText.Read<Note>("""{"names": null}"""));
    }

    [Fact]
    public void Broken_json_is_logged_and_gives_nothing()
    {
        // Empty and null count as no value and leave the log alone, unlike text that fails to
        // parse.
        Assert.Null(StringUtils.ParseJson(""));
        Assert.Null(StringUtils.ParseJson(null));
        Assert.Empty(Logged);

        Assert.Null(StringUtils.ParseJson("{"));
        // Valid JSON, but an array where an object is wanted, so it is logged like broken text.
        Assert.Null(StringUtils.ParseJson("[1]"));
        Assert.All(Logged, entry => Assert.StartsWith("Error parsing JSON value '", entry.Text));
        Assert.Equal(2, Logged.Count);
        Assert.Equal(5, (int)StringUtils.ParseJson("""{"a":5}""")!["a"]!);
        Assert.Equal(2, StringUtils.ParseJsonArray("[1,2]")!.Count);
    }

    [Fact]
    public void The_protocol_parser_skips_what_it_does_not_know()
    {
        // The unknown entry is nested and stands before teamSize, so the parser must skip it whole
        // and read on behind it.
        var mode = JsonParserUtils.NewParser().Parse<DataGameMode>("""{"key":"duo","later":{"deep":[1]},"teamSize":2}""");
        Assert.Equal((2u, "duo"), (mode.TeamSize, mode.Key));
    }

    /// <summary>
    /// With a cap of 8, retry n waits between 2^n and 2^(n+1) - 1: retry 1 gives 2 to 3, retry 2
    /// gives 4 to 7. Later retries stay at 4 to 7, and a huge number must not overflow.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(1, 2, 3)]
    [InlineData(2, 4, 7)]
    [InlineData(30, 4, 7)]
    [InlineData(int.MaxValue, 4, 7)]
    public void Reconnections_wait_longer_up_to_the_cap(int retry, int shortest, int longest)
    {
        // The wait may differ from call to call, so one call would prove little about the range.
        for (var i = 0; i < 50; i++)
            Assert.InRange(NetworkUtils.CalculateRetryBackoff(retry, 8), shortest, longest);
    }

    private sealed class Note
    {
        public string Title { get; set; } = "";
        public string? Answer { get; set; }
        public List<string> Names = [];
    }
}
