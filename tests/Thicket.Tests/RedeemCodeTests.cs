using Thicket.Roles;

namespace Thicket.Tests;

public sealed class RedeemCodeTests : IDisposable
{
    private readonly MatchProgram _program = new(isHeadless: true, RoleOptions.Read([], hasHost: false)!);
    private readonly string _folder = Directory.CreateTempSubdirectory("thicket-codes-").FullName;

    [Fact]
    public void Codes_follow_their_file()
    {
        var codes = new RedeemCodes(_folder);
        Assert.Null(codes.Find("OTTERS"));

        Write("""{"Otters": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}""");
        Assert.Equal(50u, Assert.Single(codes.Find("OTTERS")!.Rewards).Amount);
        Assert.Null(codes.Find("FOXES"));

        Write("broken");
        Assert.Null(codes.Find("OTTERS"));
    }

    public void Dispose()
    {
        _program.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Write(string text) => File.WriteAllText(Path.Combine(_folder, "codes.json"), text);
}
