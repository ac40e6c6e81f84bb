/*
 * Draws a glyph at twice its size and computes for each pixel how far it is from the outline,
 * stored as one byte. Fill turns the coverage into two grids of squared distances, one to the
 * shape and one to its surroundings. Spread carries these distances across each grid, first along
 * columns and then along rows, and Join subtracts the two and shrinks the result. The work arrays
 * are reused by later calls, so an instance must not draw two glyphs at the same time.
 */
using Engine.Ui;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>Converts the outline of a glyph into a signed distance field (SDF), which stays sharp at every scale.</summary>
internal sealed class DistanceField
{
    /// <summary>Samples per pixel on each axis.</summary>
    private const int SamplesPerPixel = 2;

    /// <summary>
    /// Stands for infinity, but stays finite so that the difference of two such values is 0 and not
    /// NaN.
    /// </summary>
    private const float Far = 1e10f;

    private float[] _outside = [];
    private float[] _inside = [];
    /// <summary>
    /// A copy of the line being processed, since SpreadLine overwrites the grid.
    /// </summary>
    private float[] _line = [];
    /// <summary>
    /// Entry n is where the parabola of _vertices[n] starts to be the lowest; the next entry is
    /// where it ends.
    /// </summary>
    private float[] _bounds = [];
    private int[] _vertices = [];

    /// <summary>
    /// Draws an outline; left and top give the upper left corner of the result, including its margin, in the path's coordinates.
    /// </summary>
    public byte[] Draw(SKPath path, int left, int top, int width, int height)
    {
        var (fineWidth, fineHeight) = (width * SamplesPerPixel, height * SamplesPerPixel);
        using var bitmap = new SKBitmap(new SKImageInfo(fineWidth, fineHeight, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        using (var paint = new SKPaint { IsAntialias = true, Color = SKColors.White })
        {
            canvas.Clear();
            canvas.Scale(SamplesPerPixel);
            // Applies to the path before the scaling does: with left = 10, x = 13 lands on (13 -
            // 10) * 2 = 6.
            canvas.Translate(-left, -top);
            canvas.DrawPath(path, paint);
        }

        Prepare(fineWidth, fineHeight);
        Fill(bitmap.GetPixelSpan(), bitmap.RowBytes, fineWidth, fineHeight);
        Spread(_outside, fineWidth, fineHeight);
        Spread(_inside, fineWidth, fineHeight);
        return Join(width, height);
    }

    private void Prepare(int width, int height)
    {
        // The arrays only grow and may hold values of an earlier glyph; Fill overwrites the part
        // in use.
        if (_outside.Length < width * height)
            (_outside, _inside) = (new float[width * height], new float[width * height]);

        var longest = Math.Max(width, height);
        if (_vertices.Length < longest)
            (_line, _bounds, _vertices) = (new float[longest], new float[longest + 1], new int[longest]);
    }

    private void Fill(ReadOnlySpan<byte> coverage, int rowBytes, int width, int height)
    {
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                // In a pixel on the edge, the coverage gives the distance to the edge.
                var covered = coverage[y * rowBytes + x] / 255f;
                // A coverage of 0.75 gives -0.25, hence 0 outside and 0.0625 inside; a coverage of
                // 0.25 gives the reverse.
                var offset = 0.5f - covered;
                _outside[y * width + x] = covered >= 1 ? 0 : covered <= 0 ? Far : MathF.Max(0, offset) * MathF.Max(0, offset);
                _inside[y * width + x] = covered <= 0 ? 0 : covered >= 1 ? Far : MathF.Max(0, -offset) * MathF.Max(0, -offset);
            }
        }
    }

    /// <summary>Distance transform: replaces every value by the smallest sum of another value and the squared distance to it.</summary>
    private void Spread(float[] grid, int width, int height)
    {
        // Squared distances can be summed per axis: 3 columns and 4 rows away give 9 + 16 = 25.
        for (var x = 0; x < width; x++)
            SpreadLine(grid, x, width, height);
        for (var y = 0; y < height; y++)
            SpreadLine(grid, y * width, 1, width);
    }

    /// <summary>
    /// Each value is the low point of a parabola over its position. The first loop finds which
    /// parabolas are lowest and where, the second reads off their heights.
    /// </summary>
    private void SpreadLine(float[] grid, int start, int step, int length)
    {
        for (var i = 0; i < length; i++)
            _line[i] = grid[start + i * step];

        // The index of the last parabola kept, not their number.
        var count = 0;
        _vertices[0] = 0;
        (_bounds[0], _bounds[1]) = (-Far, Far);
        for (var i = 1; i < length; i++)
        {
            var crossing = Crossing(i, _vertices[count]);
            // If the new parabola is already lower where the last one starts, the last one is
            // nowhere the lowest and is dropped.
            while (crossing <= _bounds[count] && count > 0)
                crossing = Crossing(i, _vertices[--count]);

            _vertices[++count] = i;
            (_bounds[count], _bounds[count + 1]) = (crossing, Far);
        }

        for (int i = 0, nearest = 0; i < length; i++)
        {
            // Positions only increase, so the search never goes back; the final bound of Far ends
            // it.
            while (_bounds[nearest + 1] < i)
                nearest++;

            var way = i - _vertices[nearest];
            grid[start + i * step] = _line[_vertices[nearest]] + way * way;
        }
    }

    /// <summary>
    /// The position where two parabolas are equally high. Equal values at 2 and 6 give (36 - 4) / 8
    /// = 4, halfway between them.
    /// </summary>
    private float Crossing(int later, int earlier) =>
        (_line[later] - _line[earlier] + (float)later * later - (float)earlier * earlier) / (2f * (later - earlier));

    private byte[] Join(int width, int height)
    {
        var result = new byte[width * height];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var sum = 0f;
                for (var i = 0; i < SamplesPerPixel * SamplesPerPixel; i++)
                {
                    var at = (y * SamplesPerPixel + i / SamplesPerPixel) * width * SamplesPerPixel + x * SamplesPerPixel + i % SamplesPerPixel;
                    // Positive inside the glyph and negative outside.
                    sum += MathF.Sqrt(_inside[at]) - MathF.Sqrt(_outside[at]);
                }

                // Two of the factors average the four samples, the third converts samples to
                // pixels: four distances of 3 give 12 / 8 = 1.5.
                var distance = sum / (SamplesPerPixel * SamplesPerPixel * SamplesPerPixel);
                // The outline itself becomes 128; a distance of Reach or more gives 255 inside and
                // 0 outside.
                result[y * width + x] = (byte)Math.Clamp((0.5f + distance / (2 * GlyphField.Reach)) * 255 + 0.5f, 0, 255);
            }
        }

        return result;
    }
}
