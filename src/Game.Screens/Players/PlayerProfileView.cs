using Engine.Ui;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Who a player is on the left, and his animals on the right, of which one can be lifted out.</summary>
public sealed partial class PlayerProfileView : MenuView
{
    [Part] private List _characters = null!;
    [Part] private SelectedCell _selected = null!;

    private CollectionCharCell? _lifted;

    /// <summary>Where the player's name can be changed.</summary>
    [Part] public RectTransform Rename { get; private set; } = null!;

    [Part] public RectTransform Vip { get; private set; } = null!;
    [Part] public RectTransform Creator { get; private set; } = null!;

    public void Lift(ProfileCharacter animal)
    {
        if (Array.Find(_characters.GetComponentsInChildren<CollectionCharCell>(), cell => cell.Data == animal.Data) is var cell && cell.Exists())
            _lifted = _selected.SetCell(cell.SceneObject).GetComponent<CollectionCharCell>();
    }

    public void PutBack() => _selected.Clear();

    /// <summary>The items on the lifted animal nod, since the player's has the same now.</summary>
    public void Agree()
    {
        if (_lifted.Exists())
            _lifted.AnimateAllLoadOutCells();
    }

    /// <summary>Those that the player's animal lacks shake their heads.</summary>
    public void Refuse(IReadOnlyList<int> places)
    {
        if (_lifted.Exists())
            _lifted.ShowUnavailableItemsAnim(places);
    }
}
