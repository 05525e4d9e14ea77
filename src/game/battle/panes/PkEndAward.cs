/*
 * Shows a reward's picture and amount on the last pane of a battle: setInfo restarts the pop tween
 * and the routine that rolls the digits, both after the same delay.
 */
using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>One of the rewards on the last pane of a battle.</summary>
public sealed class PkEndAward : Script
{
    private const int Steps = 8;
    private const int StepsApart = 4;
    private const float StepTime = 0.04f;

    [Child("icon")] private PictureWidget icon = null!;
    [Child("num0")] private Label numTxt = null!;

    public void setInfo(string awardName, string num, float delay)
    {
        if (GM.asset.getTexture(awardName, Config.Path_Texture_Item) is { } picture) icon.Picture = picture;
        var pop = Get<ScaleTween>()!;
        pop.delay = delay;
        pop.ResetToOrigin();
        pop.PlayForward();
        // An older roll would go on writing into numTxt beside the new one.
        StopRoutines();
        StartRoutine(moveNum(num, delay));
    }

    /// <summary>The digits roll, and come to rest one after another.</summary>
    private IEnumerator moveNum(string num, float delay)
    {
        numTxt.Text = "";
        yield return Yielders.GetWaitForSeconds(delay);

        for (var step = Steps + (StepsApart * (num.Length - 1)); step >= 0; step--)
        {
            // Roll shows the digit less the steps left, modulo 10: a 3 with 8 left is (3 + 72) %
            // 10 = 5, with 1 left 2, then 3. Of two digits the first rests at step 4, the last at
            // 0.
            numTxt.Text = string.Concat(num.Select((digit, i) => Roll(digit, step - (StepsApart * (num.Length - 1 - i)))));
            yield return Yielders.GetWaitForSeconds(StepTime);
        }
    }

    /// <param name="left">Steps until it rests.</param>
    private static char Roll(char digit, int left) => char.IsAsciiDigit(digit) && left > 0 ? (char)('0' + ((digit - '0' + (9 * left)) % 10)) : digit;
}
