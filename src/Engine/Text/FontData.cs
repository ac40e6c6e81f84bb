namespace Engine.Ui;

/// <summary>A font file, as whoever draws letters needs it.</summary>
public sealed class FontData(byte[] content) : DataAsset
{
    public byte[] Content => content;
}
