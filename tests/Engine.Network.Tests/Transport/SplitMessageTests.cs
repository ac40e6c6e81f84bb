namespace Engine.Network.Tests.Transport;

public class SplitMessageTests
{
    private readonly SplitMessageReceiver _receiver = new();

    private static byte[] Piece(ushort number, int index, int count, int offset, params byte[] content)
    {
        var piece = new byte[SplitMessage.HeaderSize + content.Length];
        SplitMessage.WriteHeader(piece, number, index, count, offset);
        content.CopyTo(piece, SplitMessage.HeaderSize);
        return piece;
    }

    [Fact]
    public void Pieces_join_in_any_order_and_once()
    {
        Assert.False(_receiver.Receive(Piece(7, 2, 3, 4, 5), out _));
        Assert.False(_receiver.Receive(Piece(7, 0, 3, 0, 1, 2), out _));
        Assert.False(_receiver.Receive(Piece(7, 0, 3, 0, 1, 2), out _));
        Assert.True(_receiver.Receive(Piece(7, 1, 3, 2, 3, 4), out var message));
        Assert.Equal([1, 2, 3, 4, 5], message.ToArray());

        Assert.False(_receiver.Receive(Piece(7, 1, 3, 2, 3, 4), out _));
    }

    [Fact]
    public void An_incomplete_message_gives_way_to_later_ones_and_does_not_return()
    {
        Assert.False(_receiver.Receive(Piece(ushort.MaxValue, 0, 2, 0, 1), out _));
        Assert.False(_receiver.Receive(Piece(3, 0, 2, 0, 2), out _));
        Assert.False(_receiver.Receive(Piece(ushort.MaxValue, 1, 2, 1, 1), out _));
        Assert.True(_receiver.Receive(Piece(3, 1, 2, 1, 2), out var message));
        Assert.Equal([2, 2], message.ToArray());
    }

    [Theory]
    [InlineData(3, 3, 0)]
    [InlineData(0, 0, 0)]
    [InlineData(200, 255, 0)]
    [InlineData(0, 1, TransportLimits.UnreliableMessage)]
    public void Pieces_that_fit_nowhere_are_dropped(int index, int count, int offset) =>
        Assert.False(_receiver.Receive(Piece(1, index, count, offset, 9), out _));
}
