/*
 * Checks that RedeemCodes follows its file while the program runs. Each step overwrites codes.json
 * as a whole and then asks Find, which has to reflect the new text without a restart. The steps
 * build on each other, because the list of errors grows and a broken file leaves the codes of the
 * step before in force.
 */
using Game.Account.Rewards;
using Thicket.Serve;

namespace Thicket.Tests;

public sealed class RedeemCodeTests : IDisposable
{
    private readonly MatchProgram _program = new(isHeadless: true, RoleOptions.Read([], hasHost: false)!);
    private readonly string _folder = Directory.CreateTempSubdirectory("thicket-codes-").FullName;

    [Fact]
    public void Codes_follow_their_file()
    {
        var errors = new List<string>();
        _program.Runtime.Log.Received += entry => errors.Add(entry.Text);
        var codes = new RedeemCodes(_folder, new KnownRewards(LocalMetagame.Config, "", []));
        // The file does not exist yet, which means no codes rather than a failure.
        Assert.Null(codes.Find("OTTERS"));

        Write("""{"Otters": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}""");
        // The file says "Otters" and the lookup "OTTERS", so case does not matter.
        Assert.Equal(50u, Assert.Single(codes.Find("OTTERS")!.Rewards).Amount);
        Assert.Null(codes.Find("FOXES"));

        // A code with a mistake cannot be redeemed, and is not used up. The other codes still work.
        Write("""
            {"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]},
             "FOXES": {"rewards": [{"category": "currency", "type": "hard", "amuont": 50}]}}
            """);
        Assert.Null(codes.Find("FOXES"));
        Assert.NotNull(codes.Find("OTTERS"));
        Assert.Equal("codes.json(2): there is no field \"amuont\"; did you mean \"amount\"?", Assert.Single(errors));

        Write("""{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}, "FOX": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}""");
        Assert.NotNull(codes.Find("OTTERS"));
        // "FOX" has three characters. This is the second error of the test, after the misspelt
        // field.
        Assert.Equal("codes.json: players cannot type \"FOX\", since a code needs at least 5 characters.", errors[1]);

        // Without a category, a reward is a character. Nothing chooses which one here.
        Write("""{"OTTERS": {"rewards": [{"amount": 50}]}}""");
        Assert.Null(codes.Find("OTTERS"));
        // Brings the code back, so that the unreadable file in the next step has something to
        // preserve.
        Write("""{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}""");
        Assert.NotNull(codes.Find("OTTERS"));

        Write("broken");
        Assert.NotNull(codes.Find("OTTERS"));
        // Unlike the broken text this is valid JSON, so it does replace the codes, with none.
        Write("{}");
        Assert.Null(codes.Find("OTTERS"));
    }

    public void Dispose()
    {
        _program.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Write(string text) => File.WriteAllText(Path.Combine(_folder, "codes.json"), text);
}
