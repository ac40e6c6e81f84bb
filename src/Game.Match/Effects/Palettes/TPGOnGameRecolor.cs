/*
 * Sets the start colour of the listed systems, either from the configured colour on awake or from
 * a caller through SetColor, which leaves the configured colour as it is.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Gives several particle systems of an effect the same colour.</summary>
public sealed partial class TPGOnGameRecolor : Component
{
    [Field] private Color _color = Color.White;
    [Field] private bool _recolorOnAwake;
    [Field] private ParticleSystem[] _recolorCells = [];

    public void SetColor(Color color)
    {
        foreach (var cell in _recolorCells)
            cell.Main.StartColor = color;
    }

    protected override void Awake()
    {
        if (_recolorOnAwake)
            SetColor(_color);
    }
}
