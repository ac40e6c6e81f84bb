using Engine.Ui;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Shows the player's data on the left and the animals on the right. One of the animals can be lifted out.</summary>
public sealed partial class PlayerProfileView : MenuView
{
    [Part] private List _characters = null!;
    [Part] private SelectedCell _selected = null!;

    private CollectionCharCell? _lifted;

    /// <summary>The button that changes the player's name.</summary>
    [Part] public RectTransform Rename { get; private set; } = null!;

    [Part] public RectTransform Vip { get; private set; } = null!;
    [Part] public RectTransform Creator { get; private set; } = null!;

    public void Lift(ProfileCharacter animal)
    {
        if (Array.Find(_characters.GetComponentsInChildren<CollectionCharCell>(), cell => cell.Data == animal.Data) is var cell && cell.Exists())
            _lifted = _selected.SetCell(cell.SceneObject).GetComponent<CollectionCharCell>();
    }

    public void PutBack() => _selected.Clear();

    /// <summary>Lets the items of the lifted animal nod, once the player's own animal has the same.</summary>
    public void Agree()
    {
        if (_lifted.Exists())
            _lifted.AnimateAllLoadOutCells();
    }

    /// <summary>Lets the items shake that the player does not have.</summary>
    public void Refuse(IReadOnlyList<int> places)
    {
        if (_lifted.Exists())
            _lifted.ShowUnavailableItemsAnim(places);
    }
}
