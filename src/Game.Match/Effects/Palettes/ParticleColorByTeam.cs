/*
 * Writes one of two configured colours as the start colour of each listed system. Awake applies
 * the ally colour, so an effect needs a call of SetEnemyColor after that to look hostile.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Colours an effect differently for allies and enemies.</summary>
public sealed partial class ParticleColorByTeam : Component
{
    [Field] private ParticleSystem[] _ps = [];
    [Field] public Color AllyColor { get; private set; } = new(0, 1, 1);
    [Field] public Color EnemyColor { get; private set; } = new(1, 0, 0);

    public void SetAllyColor() => SetColor(AllyColor);
    public void SetEnemyColor() => SetColor(EnemyColor);

    protected override void Awake() => SetAllyColor();

    private void SetColor(Color color)
    {
        foreach (var system in _ps)
            system.Main.StartColor = color;
    }
}
