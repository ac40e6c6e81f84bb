/*
 * Pins down how command lines and thicket links become RoleOptions, and what is refused. Read
 * returns null for arguments it cannot use, FindNonsense names the part at fault, and ReadLink
 * returns null for anything that is no link of the game.
 */
namespace Thicket.Tests;

public sealed class RoleOptionsTests
{
    /// <summary>
    /// Without a port, 7788 applies. The colons of a bare IPv6 address are not taken for a port, so
    /// "::1" keeps the default, and a port needs brackets as in "[fe80::2]:99".
    /// </summary>
    [Theory]
    [InlineData("den", "den", 7788)]
    [InlineData("den:99", "den", 99)]
    [InlineData("192.168.0.7:7000", "192.168.0.7", 7000)]
    [InlineData("::1", "::1", 7788)]
    [InlineData("[::1]", "::1", 7788)]
    [InlineData("[fe80::2]:99", "fe80::2", 99)]
    public void Addresses_may_name_a_port(string address, string host, int port)
    {
        var options = RoleOptions.Read([address, "--name", "Ann"], hasHost: true)!;
        Assert.Equal((host, port, "Ann"), (options.Host, options.Port, options.Name));
    }

    [Fact]
    public void A_guest_without_a_name_does_not_get_that_of_the_systems_user() =>
        Assert.StartsWith("Guest ", RoleOptions.Read(["den", "--animal", "Fox"], hasHost: true)!.Name, StringComparison.Ordinal);

    /// <summary>
    /// A link without a server yields an empty host, while a foreign scheme or a plain word yields
    /// no options at all.
    /// </summary>
    [Theory]
    [InlineData("thicket://den:99/?m=ABC", "den")]
    [InlineData("thicket:///?f=7", "")]
    [InlineData("https://den/?m=ABC", null)]
    [InlineData("view", null)]
    public void Links_lead_to_a_server(string link, string? host) => Assert.Equal(host, RoleOptions.ReadLink(link)?.Host);

    /// <summary>
    /// The first case passes no arguments. Ports 0 and 70000 lie outside the valid range.
    /// </summary>
    [Theory]
    [InlineData]
    [InlineData("den:0")]
    [InlineData("den:port")]
    [InlineData(":99")]
    [InlineData("--help")]
    [InlineData("den", "--name")]
    [InlineData("den", "--colour", "red")]
    [InlineData("den", "--port", "70000")]
    public void Nonsense_is_refused(params string[] arguments) => Assert.Null(RoleOptions.Read(arguments, hasHost: true));

    /// <summary>
    /// The first value is the expected answer and the rest are the arguments. An option is named
    /// together with its value, if it has one.
    /// </summary>
    [Theory]
    [InlineData("--language en", "--animal", "fox", "--language", "en")]
    [InlineData("--port 70000", "join", "den", "--port", "70000")]
    [InlineData("--mode", "server", "--mode")]
    [InlineData("viev", "viev", "Lion")]
    public void Nonsense_is_named(string nonsense, params string[] arguments) => Assert.Equal(nonsense, RoleOptions.FindNonsense(arguments));
}
