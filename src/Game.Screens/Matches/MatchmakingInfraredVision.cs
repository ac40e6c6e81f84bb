using System.Numerics;
using Engine.Ui;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Screens.Matches;

/// <summary>Shows weapons and med-kits on the landing map to players with infrared vision.</summary>
public sealed partial class MatchmakingInfraredVision : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private readonly Dictionary<uint, (RectTransform Icon, Vector2 Place)> _shown = [];

    [Part] private Image _icon = null!;

    /// <summary>Adds newly detected items, and updates the positions of all icons.</summary>
    /// <param name="project">Converts a position on the ground to one on the map, from its lower left corner.</param>
    public void UpdateData(Func<Vector2, Vector2> project)
    {
        var player = MainPlayer?.Behaviour;
        if (player.Exists() && player.MiniMapModifier.IsInfraredVisionEnabled)
        {
            foreach (var seen in player.GetMinimapInfraredData() ?? [])
            {
                if (!seen.IsPlayer && !_shown.ContainsKey(seen.NetId))
                    Show(seen.NetId, GameCore.Config.SkillsConfig.GetInfraredIcon(seen.Profile.Category, seen.Profile.SubCategory, seen.Profile.Rarity), seen.LastPosition.ToVector2());
            }
        }

        foreach (var (icon, place) in _shown.Values)
            icon.AnchoredPosition = project(place);
    }

    /// <summary>Adds an icon. It is never removed, because items do not change before the match begins.</summary>
    public void Show(uint netId, Sprite? picture, Vector2 place)
    {
        var icon = _icon.SceneObject.Instantiate(SceneObject).GetComponent<Image>()!;
        icon.Sprite = picture;
        icon.SceneObject.SetActive(true);
        _shown.Add(netId, (icon.RectTransform, place));
    }
}
