using System.Globalization;
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class StruckTextTests : RuntimeTest
{
    /// <summary>Letters are 55 units wide, and a line is 8 units thick. With an outline, it is 18 units thick.</summary>
    [Theory]
    [InlineData("a<s>bc</s>d", 1000, false, "110x8")]
    [InlineData("<s>ab cd</s>", 120, false, "110x8 110x8")]
    [InlineData("<s>a<size=200%>b</size></s>", 1000, false, "55x8 110x16")]
    [InlineData("<s>a<color=#f00>b</color></s>", 1000, false, "55x8 55x8")]
    [InlineData("<s>\u05d0\u05d1</s> \u05d2", 1000, false, "110x8")]
    [InlineData("<s>ab</s>", 1000, true, "110x18")]
    public void EachPartOfALineHasItsOwnStroke(string written, float width, bool hasOutline, string expected)
    {
        var text = RectTransform.Create("Text", Create<Canvas>().Transform).AddComponent<Text>();
        (text.Value, text.FontSize, text.RectTransform.SizeDelta) = (written, 100, new Vector2(width, 1000));
        if (hasOutline)
            text.Look = new TextLook { Outline = Color.Black, OutlineWidth = 0.1f };

        var strokes = text.AddComponent<StrokeReader>();
        Frames(1);
        Assert.Equal(expected, strokes.Sizes);
    }

    /// <summary>Reads the sizes of all boxes in the quads of the graphic on the same object.</summary>
    private sealed partial class StrokeReader : UiBehaviour, IMeshModifier
    {
        public string Sizes { get; private set; } = "";

        public void ModifyMesh(QuadMesh mesh) =>
            Sizes = string.Join(' ', mesh.Vertices.ToArray().Chunk(4).Where(static quad => quad[0].Normal.X == QuadKind.Box).Select(static quad => string.Create(CultureInfo.InvariantCulture, $"{quad[0].Uv2.X * 2:0}x{quad[0].Uv2.Y * 2:0}")));
    }
}
