/*
 * Checks how SchedulerOptions.Read turns command line arguments into the scheduler's URL, or into
 * null if they make no sense.
 */
using Thicket.Rooms;

namespace Thicket.Tests;

public sealed class SchedulerOptionsTests
{
    /// <summary>
    /// Without --port the URL has port 7780. An IPv6 address such as fe80::2 gets brackets, which
    /// separate it from the port.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:7780")]
    [InlineData("http://127.0.0.1:99", "--port", "99", "--free", "12")]
    [InlineData("http://den:7780", "join", "den", "--rooms", "40")]
    [InlineData("http://[fe80::2]:99", "join", "fe80::2", "--port", "99")]
    public void A_scheduler_is_here_or_on_the_machine_that_is_joined(string url, params string[] arguments) =>
        Assert.Equal(url, SchedulerOptions.Read(arguments)!.Url);

    [Theory]
    [InlineData("join")]
    [InlineData("join", "den:99")]
    [InlineData("den")]
    [InlineData("--free")]
    [InlineData("--free", "-1")]
    [InlineData("--port", "0")]
    public void Nonsense_is_refused(params string[] arguments) => Assert.Null(SchedulerOptions.Read(arguments));
}
