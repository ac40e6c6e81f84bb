/*
 * Turns a touch on the stick into a music effect. Each press or move places the handle, gets the
 * effect for that direction from SongTowards and makes its section stand out. The end of the touch
 * raises the choice and then clears it, so that nothing carries over to the next one.
 */
using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Platform.Ui;

namespace Game.Screens.Hud;

/// <summary>The stick of an animal that makes music. Its direction chooses the effect on those who hear the music.</summary>
public sealed partial class MusicAuraSpecialJoystick : Joystick
{
    private const float RestingAlpha = 0.8f;
    private const float OthersAlpha = 0.3f;

    [Part] private Graphic _healSection = null!;
    [Part] private Graphic _damageSection = null!;
    [Part] private Graphic _speedSection = null!;

    private MusicAuraType _selected;

    /// <summary>Raised when the finger leaves the stick, with the choice and the finger's position in pixels.</summary>
    public event Action<MusicAuraType, Vector2>? OnMusicAuraSelected;

    public void ResetSelection()
    {
        _selected = MusicAuraType.None;
        SetBackgroundTransparency(RestingAlpha);
    }

    public void DisableAuraMusicJoystick()
    {
        // The reset comes last, so that the stick ends without a choice whatever the forced
        // release does.
        ForceSetPointerUp();
        ResetSelection();
    }

    protected override void OnEnable() => ResetSelection();

    protected override void OnToucheBegan(Vector2 eventPosition) => OnToucheMoved(eventPosition);

    protected override void OnToucheMoved(Vector2 eventPosition)
    {
        UpdateHandlePosition(eventPosition - InitialTouchPosition);
        SelectMusicAura(MusicAuraSpecialGameInputSystem.SongTowards(Direction));
    }

    protected override void OnToucheEnded(Vector2 eventPosition)
    {
        // Must come before the reset, which sets the choice to None.
        OnMusicAuraSelected?.Invoke(_selected, eventPosition);
        ResetSelection();
    }

    /// <summary>
    /// Any type but Heal and Speed, even None, lights the damage section.
    /// </summary>
    private void SelectMusicAura(MusicAuraType type)
    {
        // Dims all three, or the previous section would stay opaque.
        SetBackgroundTransparency(OthersAlpha);
        (type switch { MusicAuraType.Heal => _healSection, MusicAuraType.Speed => _speedSection, _ => _damageSection }).SetAlpha(1);
        _selected = type;
    }

    private void SetBackgroundTransparency(float alpha)
    {
        foreach (var section in (ReadOnlySpan<Graphic>)[_healSection, _damageSection, _speedSection])
            section.SetAlpha(alpha);
    }
}
