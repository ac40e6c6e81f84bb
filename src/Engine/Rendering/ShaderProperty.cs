namespace Engine.Rendering;

/// <summary>Turns the names of shader values into ids, which are the same in every process.</summary>
public static class ShaderProperty
{
    public static readonly int Color = ToId("_Color");
    public static readonly int MainTexture = ToId("_MainTex");
    public static readonly int Opacity = ToId("_Opacity");
    public static readonly int Noise = ToId("_Noise");
    public static readonly int SourceBlend = ToId("_SrcBlend");
    public static readonly int DestinationBlend = ToId("_DstBlend");

    public static int ToId(ReadOnlySpan<char> name)
    {
        var hash = 2166136261u;
        foreach (var letter in name)
            hash = (hash ^ letter) * 16777619u;

        return (int)hash;
    }
}
