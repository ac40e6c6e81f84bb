using Engine.Ui;

namespace Game.Platform.Sound;

/// <summary>Plays a sound when its element is clicked.</summary>
public sealed partial class ClickSound : UiBehaviour, IPointerClickHandler
{
    [Field(Alias = "sound")] public partial SoundType SoundOnClick { get; set; } = SoundType.ButtonCommon;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (GetComponent<Selectable>() is not { IsInteractable: false })
            SoundsManager.Play(SoundOnClick, SceneObject);
    }
}
