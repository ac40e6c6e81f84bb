/*
 * Creates a toast for each message type, one for mission progress and one for a live event, and
 * lays them out in two columns. OnEnable starts a routine that repeats this every four seconds.
 * Each toast with a box gets a Lowered component, which holds the box in its place.
 */
using Engine.Ui;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Shows every kind of short message in a list, repeatedly.</summary>
internal sealed partial class ToastSheet : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float Pause = 4;

    protected override void OnEnable() => StartRoutine(Show());

    private static IEnumerator<Wait> Show()
    {
        while (true)
        {
            var factory = Assets.Load<ToastViewFactory>()!;
            var place = 0;
            // MissionProgress is left out here because it has its own kind of message below.
            foreach (var type in Enum.GetValues<ToastMessageType>().Where(static type => type != ToastMessageType.MissionProgress))
            {
                var message = factory.CreateMessage();
                message.SetupLocalizedMessage($"{type} 丛林大乱斗", type);
                Lower(message, place++);
            }

            var progress = factory.CreateMissionProgressMessage();
            progress.Setup("赢得 3 场战斗");
            progress.DoFillAnimation(1, 3, 3, completed: true);
            Lower(progress, place);
            var won = factory.CreateLiveEventProgressionMessage();
            won.Setup(new LiveEventLook(null, new Color(1, 0.42f, 0.17f)), "丛林庆典", "+ 250", showBar: false);
            Lower(won, place + 1);
            yield return Wait.Seconds(Pause);
        }
    }

    /// <summary>
    /// The toasts have different types, so they come as objects, but each must be a component. One
    /// without a "box" keeps its position.
    /// </summary>
    private static void Lower(object toast, int place)
    {
        if (((Component)toast).Transform.FindDeep("box") is { } box && box.Exists())
            box.SceneObject.AddComponent<Lowered>().Lines = place;
    }

    private const int LinesInColumn = 5;

    /// <summary>Places a message below the previous ones.</summary>
    internal sealed partial class Lowered : UiBehaviour
    {
        public int Lines { get; set; }

        /// <summary>
        /// Set again in each LateUpdate, so it overrides movement from earlier in the frame. Place
        /// 6 is in the second column, one line down: x = 530, y = 360 - 170 = 190.
        /// </summary>
        protected override void LateUpdate() => RectTransform.AnchoredPosition = new System.Numerics.Vector2(Lines < LinesInColumn ? -530 : 530, 360 - Lines % LinesInColumn * 170);
    }
}
