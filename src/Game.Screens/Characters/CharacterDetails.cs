using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>The animal that the player inspects, and the open page about it. Setting the page turns to another one.</summary>
public sealed partial class CharacterDetails(string id, CharSideBarButton page = CharSideBarButton.Info)
{
    public string Id => id;

    [Bind] public ShownCharacter Character { get; } = new(id);

    [Bind] public partial CharSideBarButton Page { get; set; } = page;

    /// <summary>The weapon that the weapons page selects first.</summary>
    public WeaponNumber Weapon { get; set; }

    /// <summary>Raised when another page is to be opened.</summary>
    internal event Action? Turned;

    partial void OnPageChanged() => Turned?.Invoke();
}

/// <summary>Marks a page of the side bar beside an animal. The side bar has a button for each marked page.</summary>
public sealed class CharacterPageAttribute(CharSideBarButton button) : ClassAttribute<ViewController, CharSideBarButton>(button)
{
    /// <summary>Whether the page is hidden for animals that the player lacks.</summary>
    public bool IsForOwners { get; init; }
}

/// <summary>
/// Base class of the pages of the side bar. To turn to another page it sets <c>Model.Page</c>; when a page closes, the side bar closes too.
/// </summary>
public abstract class CharacterPageController<TView> : ViewControllerImplementation<TView>, IAbout<CharacterDetails> where TView : CharacterPageView
{
    /// <summary>The animal that the page is about.</summary>
    [Bind] public CharacterDetails Model { get; private set; } = null!;

    Type IAbout.ModelType => typeof(CharacterDetails);
    void IAbout.Take(object model) => Model = (CharacterDetails)model;
}

/// <summary>The frame that the pages of the side bar share. Their content begins to the right of the bar.</summary>
public partial class CharacterPageView : TabView
{
    [Bind] public partial PanelLook? Background { get; set; }

    /// <summary>The colour of the background.</summary>
    [Bind] public partial Color Hue { get; set; } = Color.White;
}
