using System.Collections;
using Orvane.Engine;

namespace Orvane;

public static partial class Config
{
    /// <summary>Small waiting routines. The caller chooses who hosts them; they end with their host.</summary>
    public static class Coroutine
    {
        private const float ShortestGap = 0.1f;
        private const float FirstHold = 0.5f;
        private const float ShortestHold = 0.05f;
        private const float Hastening = 0.85f;

        public static IEnumerator DelayCoroutine(Action? action, float delay)
        {
            yield return Yielders.GetWaitForSeconds(Math.Max(delay, 0));

            action?.Invoke();
        }

        /// <summary>Tests the condition at once and then every so many seconds, and runs the action when it holds.</summary>
        public static IEnumerator ConditionHandleCoroutine(Func<bool>? condition, Action? action, float gap)
        {
            if (condition is null) yield break;

            while (!condition()) yield return Yielders.GetWaitForSeconds(Gap(gap));

            action?.Invoke();
        }

        /// <summary>Runs the action at once and then every so many seconds, without end.</summary>
        public static IEnumerator RepeatCoroutine(Action action, float gap)
        {
            while (true)
            {
                action();
                yield return Yielders.GetWaitForSeconds(Gap(gap));
            }
        }

        /// <summary>For a button that goes on while it is held: faster and faster, without end.</summary>
        public static IEnumerator HoldCoroutine(Action action)
        {
            for (var gap = FirstHold; ; gap = Math.Max(gap * Hastening, ShortestHold))
            {
                yield return Yielders.GetWaitForSeconds(gap);
                action();
            }
        }

        /// <summary>Looks for an object every so many seconds and tells the tutorial once it is there.</summary>
        public static IEnumerator DetecteCoroutine(string objectName, string message, float gap) => DetecteCoroutine([objectName], message, gap);

        /// <summary>The first of several objects to be found ends the search.</summary>
        public static IEnumerator DetecteCoroutine(IReadOnlyList<string> objectNames, string message, float gap)
        {
            do yield return Yielders.GetWaitForSeconds(gap);
            while (!objectNames.Any(name => Scene.Find(name) is not null));

            ApplicationFacade.Instance.Send(Notices.TutorGo, message);
        }

        private static float Gap(float gap) => gap <= 0 ? ShortestGap : gap;
    }
}
