using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Promotion;

/// <summary>The pictures that advertise another game. The caller has downloaded them.</summary>
/// <param name="Main">The whole advertisement.</param>
/// <param name="Button">The picture of the button that leads to the other game.</param>
public sealed record CrossPromotion(Sprite Main, Sprite Button, Action? Clicked = null, Action? Closed = null);

/// <summary>Advertises another game over the whole screen.</summary>
[Screen("CrossAdvertisementPopupView")]
public sealed partial class CrossPromoPopupViewController : PopupController<CrossAdvertisementPopupView, CrossPromotion>
{
    [Handler] private void ClickAdvertisement() => Model.Clicked?.Invoke();

    protected override void OnBackPressed()
    {
        base.OnBackPressed();
        Model.Closed?.Invoke();
    }

    [Sample]
    private static CrossPromotion Sample()
    {
        var assets = Runtime.Current.Get<AssetDatabase>();
        return new CrossPromotion(assets.Load<Sprite>("chest")!, assets.Load<Sprite>("play")!);
    }
}

/// <summary>A small picture that leads to the advertisement of another game.</summary>
public sealed partial class CrossPromoButtonView : Button
{
    [Bind] public partial Sprite? Picture { get; set; }

    public void Show(Sprite picture)
    {
        Picture = picture;
        SceneObject.SetActive(true);
    }

    public void Close() => SceneObject.SetActive(false);
}
