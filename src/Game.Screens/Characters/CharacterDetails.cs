using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>An animal that the player looks at closely, and the page about it that he sees. Setting that turns to another one.</summary>
public sealed partial class CharacterDetails(string id, CharSideBarButton page = CharSideBarButton.Info)
{
    public string Id => id;

    [Bind] public ShownCharacter Character { get; } = new(id);

    [Bind] public partial CharSideBarButton Page { get; set; } = page;

    /// <summary>The weapon that the page about weapons begins with.</summary>
    public WeaponNumber Weapon { get; set; }

    /// <summary>Raised when another page is wanted.</summary>
    internal event Action? Turned;

    partial void OnPageChanged() => Turned?.Invoke();
}

/// <summary>Marks a page of the side bar beside an animal, whose button is there as soon as the page is.</summary>
public sealed class CharacterPageAttribute(CharSideBarButton button) : ClassAttribute<ViewController, CharSideBarButton>(button)
{
    /// <summary>Nobody sees the page of an animal that he lacks.</summary>
    public bool IsForOwners { get; init; }
}

/// <summary>The class behind a page of the side bar. To turn to another page it sets <c>Model.Page</c>; when it closes, the side bar does so too.</summary>
public abstract class CharacterPageController<TView> : ViewControllerImplementation<TView>, IAbout<CharacterDetails> where TView : CharacterPageView
{
    /// <summary>The animal that the page is about.</summary>
    [Bind] public CharacterDetails Model { get; private set; } = null!;

    Type IAbout.ModelType => typeof(CharacterDetails);
    void IAbout.Take(object model) => Model = (CharacterDetails)model;
}

/// <summary>The frame that the pages of the side bar share. What stands on them begins to the right of the bar.</summary>
public partial class CharacterPageView : TabView
{
    [Bind] public partial PanelLook? Background { get; set; }

    /// <summary>Colours the background.</summary>
    [Bind] public partial Color Hue { get; set; } = Color.White;
}
