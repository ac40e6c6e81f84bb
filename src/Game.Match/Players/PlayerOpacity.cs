namespace Game.Match.Players;

/// <summary>The opacity of a drawn player, which fades to its target value. Some states hide the player completely.</summary>
internal sealed class PlayerOpacity(PlayerRenderer player, PlayerEffects effects)
{
    private const float OpacityPerSecond = 10;
    private const float SmallestDifference = 1e-6f;

    private float _desired = 1;
    private bool _isBodyHidden;
    private bool _isLabelHidden;

    public float Current { get; private set; } = 1;

    /// <param name="force">Whether to apply the opacity at once, without fading.</param>
    public void Set(float opacity, bool force)
    {
        _desired = Math.Clamp(opacity, 0, 1);
        if (!force)
            return;

        Current = _desired;
        Update(force: true);
    }

    public void HideBody(bool isHidden)
    {
        _isBodyHidden = isHidden;
        Refresh();
    }

    public void HideLabel(bool isHidden)
    {
        _isLabelHidden = isHidden;
        Refresh();
    }

    public void Reset()
    {
        (_desired, Current) = (1, 1);
        (_isBodyHidden, _isLabelHidden) = (false, false);
        Update(force: true);
    }

    public void Update(bool force)
    {
        var character = player.Character;
        if (force || MathF.Abs(Current - _desired) > SmallestDifference)
        {
            var step = OpacityPerSecond * Runtime.Current.Time.Delta;
            Current += Math.Clamp(_desired - Current, -step, step);
            player.Label.SetOpacity(_isLabelHidden ? 0 : Current);
            if (character.Exists())
            {
                foreach (var effect in character.ParticlesThatShouldHideInGrass)
                    effects.Fade(effect, _isBodyHidden ? 0 : Current);
            }
        }

        var shown = _isBodyHidden ? 0 : Current;
        if (character.Exists())
            character.SetOpacity(shown);

        player.SwayFoliage(shown > 0);
        effects.UpdateOpacity(shown);
    }

    private void Refresh()
    {
        if (player.Character.Exists())
            player.Character.Look.ForceUpdateOpacity();

        Update(force: true);
    }
}
