/*
 * Checks when a debugger setup message changes the server's cheat options, and how the message
 * looks in bytes. Apply writes to the options, FromCheats builds a message from them again, and
 * Written turns that into readable hex.
 */
using Engine.Network;
using Game.Match.Cheats;
using Game.Match.Hosting;
using Game.Match.Status;
using Game.Testing;

namespace Game.Match.Tests.Status;

public sealed class DebuggingTests : RuntimeTest
{
    [Fact]
    public void A_server_follows_a_cheat_page_only_while_it_allows_cheats()
    {
        var cheats = Runtime.Get<DebugOptionsCheats>();
        var message = new StatusSystemDebuggerSetupMessage(true, [3], [1, 2]);
        message.Apply();
        Assert.False(cheats.StatusSystemDebug);

        Runtime.Get<ServerDefines>().CheatsEnabled = true;
        message.Apply();
        // The flag byte comes first, then each list as a little-endian count and its keys: one
        // key, 3, then two keys, 1 and 2.
        Assert.Equal("01 01000000 03000000 02000000 01000000 02000000", Written(StatusSystemDebuggerSetupMessage.FromCheats()));
        new StatusSystemDebuggerSetupMessage(false, [], []).Apply();
        // When switched off, the message is the flag alone, without any counts.
        Assert.Equal("00", Written(StatusSystemDebuggerSetupMessage.FromCheats()));
    }

    /// <summary>
    /// After the flag comes a count of 0x7FFFFFFF, or 2147483647, with no bytes behind it.
    /// </summary>
    [Fact]
    public void More_keys_than_bytes_are_refused() =>
        Assert.Throws<WireException>(static () => StatusSystemDebuggerSetupMessage.Read(new NetworkReader(new byte[] { 1, 255, 255, 255, 127 })));

    private static string Written(StatusSystemDebuggerSetupMessage message)
    {
        using var writer = new NetworkWriter();
        message.Write(writer);
        var bytes = writer.WrittenSegment;
        // Reading the bytes back catches a Read that no longer matches Write.
        var read = StatusSystemDebuggerSetupMessage.Read(new NetworkReader(bytes));
        Assert.Equal((message.StatusSystemDebug, message.Behaviours.Count, message.Values.Count), (read.StatusSystemDebug, read.Behaviours.Count, read.Values.Count));
        var text = Convert.ToHexString(bytes);
        return text.Length == 2 ? text : text[..2] + " " + string.Join(' ', text[2..].Chunk(8).Select(static part => new string(part)));
    }
}
