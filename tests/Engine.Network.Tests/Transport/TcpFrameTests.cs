namespace Engine.Network.Tests.Transport;

public class TcpFrameTests
{
    private readonly StreamBuffer _buffer = new();

    private void Arrive(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(_buffer.GetRoom(bytes.Length));
        _buffer.Add(bytes.Length);
    }

    [Fact]
    public void A_frame_is_read_once_its_last_byte_is_there()
    {
        var sent = new StreamBuffer();
        TcpFrame.Write(sent, (TcpFrameKind)2, [1, 2, 3]);
        TcpFrame.Write(sent, TcpFrameKind.Welcome, []);
        var bytes = sent.Waiting.ToArray();

        for (var index = 0; index < TcpFrame.HeaderSize + 2; index++)
        {
            Arrive(bytes.AsSpan(index, 1));
            Assert.False(TcpFrame.TryRead(_buffer, isFromClient: false, out _));
        }

        Arrive(bytes.AsSpan(TcpFrame.HeaderSize + 2));
        Assert.True(TcpFrame.TryRead(_buffer, isFromClient: false, out var message));
        Assert.Equal([1, 2, 3], message.Content.ToArray());
        Assert.True(TcpFrame.TryRead(_buffer, isFromClient: false, out var welcome));
        Assert.Equal(TcpFrameKind.Welcome, welcome.Kind);
        Assert.False(TcpFrame.TryRead(_buffer, isFromClient: false, out _));
    }

    [Theory]
    [InlineData("00000000")]
    [InlineData("00FFFFFF")]
    [InlineData("01014000")]
    [InlineData("06110000")]
    [InlineData("09000000")]
    [InlineData("47455420")]
    public void A_header_that_makes_no_sense_ends_the_stream(string header)
    {
        Arrive(Convert.FromHexString(header));
        Assert.Throws<WireException>(() => TcpFrame.TryRead(_buffer, isFromClient: false, out _));
    }
}
