namespace Game.Match.Effects;

/// <summary>A palette that replaces each colour by its own colour of the same brightness.</summary>
public sealed partial class TPGMain : Component
{
    [Field] private Gradient _keyColors = new(Color.Black, Color.White);
    [Field] private int _seed;

    /// <summary>Returns a random colour of the palette, always the same one for the same number.</summary>
    public Color RandomPick(int vary) => PickAt((float)new RandomSource((long)vary * _seed).NextDouble());

    public Color PickAt(float time) => _keyColors.Evaluate(time);

    public Color PickByGreyscale(Color color) => PickAt(0.299f * color.R + 0.587f * color.G + 0.114f * color.B) with { A = color.A };

    /// <summary>Replaces the colours of a gradient by those of the palette with the same brightness.</summary>
    public Gradient PickByGreyscale(Gradient gradient)
    {
        var keys = gradient.Colors.ToArray();
        for (var i = 0; i < keys.Length; i++)
            keys[i] = keys[i] with { Color = PickByGreyscale(keys[i].Color) };

        return new Gradient(keys, gradient.Alphas, gradient.Steps);
    }

    public Gradient.ColorKey[] RandomGradient(int count)
    {
        var keys = new Gradient.ColorKey[count];
        for (var i = 0; i < count; i++)
            keys[i] = new Gradient.ColorKey(i / (float)count, PickAt(i / (float)count));

        return keys;
    }
}
